/** Whether a topic is one of those that a subscription names: "+" stands for one level, "#" for all that follow. */
export function matchesTopic(filter: string, topic: string): boolean {
  const firstSign = filter.search(/[+#]/);
  if (firstSign === -1) return filter === topic;
  // Quick, as most filters are of other appliances.
  if (!topic.startsWith(filter.slice(0, Math.max(0, firstSign - 1)))) return false;
  const wanted = filter.split('/');
  const levels = topic.split('/');
  const isOpen = wanted.at(-1) === '#';
  if (isOpen) wanted.pop();
  if (isOpen ? levels.length < wanted.length : levels.length !== wanted.length) return false;
  return wanted.every((level, index) => level === '+' || level === levels[index]);
}
