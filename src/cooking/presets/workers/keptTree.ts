import { isRecord } from '@/base/isRecord';
import { takeOutNulls } from '@/cloud/soundLists';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';

/**
 * A tree as the phone keeps it. Thousands of choices share their details, and each node's path is its key. Without what
 * repeats, the next start reads the presets in a fraction of the time.
 */
interface KeptTree {
  nodes: Record<string, Omit<CalculatorAppTree, 'path' | 'data'> & { data: number | undefined }>;
  /** Where the nodes' `data` point to. */
  details: CalculatorAppTree['data'][];
}

export function writeTree(tree: CalculatorNodes): string {
  const places = new Map<string, number>();
  const nodes: KeptTree['nodes'] = {};
  for (const [key, { path: _, data, ...node }] of Object.entries(tree)) {
    const text = JSON.stringify(data ?? {});
    if (!places.has(text)) places.set(text, places.size);
    nodes[key] = { ...node, data: places.get(text) };
  }
  return `{"nodes":${JSON.stringify(nodes)},"details":[${[...places.keys()].join()}]}`;
}

/** Fails when the text isn't all there. Earlier versions have kept nulls, too. */
export function readTree(text: string): CalculatorNodes {
  const kept: unknown = takeOutNulls(JSON.parse(text), { source: 'the kept presets', hasNoNulls: true });
  if (!isRecord(kept) || !isRecord(kept.nodes)) throw new Error('The kept presets hold no tree');
  const { nodes, details } = kept as unknown as KeptTree;
  const tree = nodes as unknown as CalculatorNodes;
  // Changed in place: they are many, and nobody else has them.
  for (const path in nodes) {
    const node = tree[path] as CalculatorAppTree;
    node.path = path;
    node.data = details[nodes[path]?.data ?? -1];
  }
  return tree;
}
