/** Whether a subscription's filter matches a topic. `+` stands for one level, `#` for all that follow. */
export function matchesTopic(filter: string, topic: string): boolean {
  const firstSign = filter.search(/[+#]/);
  if (firstSign === -1) return filter === topic;
  // Compare the beginning first. This is quicker, and rules out most filters, which belong to other appliances.
  if (!topic.startsWith(filter.slice(0, Math.max(0, firstSign - 1)))) return false;
  const filterLevels = filter.split('/');
  const levels = topic.split('/');
  const isOpen = filterLevels.at(-1) === '#';
  if (isOpen) filterLevels.pop();
  if (isOpen ? levels.length < filterLevels.length : levels.length !== filterLevels.length) return false;
  return filterLevels.every((level, index) => level === '+' || level === levels[index]);
}
