interface Version {
  numbers: number[];
  /** Parts of the suffix, such as `['dev', '2']` for "1.0.0-dev.2". Undefined for a final version. */
  stage?: string[];
}

function parse(text: string | null | undefined): Version | undefined {
  const [, numbers, stage] = /^v?(\d+(?:\.\d+)*)(?:-([\w.-]+))?/i.exec(text?.trim() ?? '') ?? [];
  return numbers ? { numbers: numbers.split('.').map(Number), stage: stage?.split('.') } : undefined;
}

function compareStageParts(first: string, second: string): number {
  const areNumbers = [first, second].map((part) => /^\d+$/.test(part));
  if (areNumbers[0] && areNumbers[1]) return Number(first) - Number(second);
  if (areNumbers[0] !== areNumbers[1]) return areNumbers[0] ? -1 : 1;
  return first === second ? 0 : first < second ? -1 : 1;
}

function compareStages(first: string[] | undefined, second: string[] | undefined): number {
  if (!first || !second) return Number(!first) - Number(!second);
  for (const [index, part] of first.entries()) {
    const other = second[index];
    const order = other === undefined ? 1 : compareStageParts(part, other);
    if (order) return order;
  }
  return first.length - second.length;
}

/**
 * Returns a negative number if the first version is older, and a positive one if it is newer. "v1.0.0-dev" is older
 * than "1.0.0". A missing or invalid version is older than all others.
 */
export function compareVersions(
  firstText: string | null | undefined,
  secondText: string | null | undefined,
): number {
  const first = parse(firstText);
  const second = parse(secondText);
  if (!first || !second) return Number(!!first) - Number(!!second);
  for (let index = 0; index < Math.max(first.numbers.length, second.numbers.length); index++) {
    const order = (first.numbers[index] ?? 0) - (second.numbers[index] ?? 0);
    if (order) return order;
  }
  return compareStages(first.stage, second.stage);
}
