import { isRecord } from '@/base/isRecord';
import { removeNulls } from '@/cloud/removeNulls';
import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';

/**
 * A preset tree as it is stored on the phone. Thousands of nodes have equal `data`, so each distinct value is stored
 * once. Paths are left out, since they are also the keys. Both make reading the presets much faster.
 */
interface StoredTree {
  nodes: Record<string, Omit<CalculatorAppTree, 'path' | 'data'> & { data: number | undefined }>;
  /** The nodes' `data` are indexes in this list. */
  details: CalculatorAppTree['data'][];
}

export function serializeStoredTree(tree: CalculatorNodes): string {
  const places = new Map<string, number>();
  const nodes: StoredTree['nodes'] = {};
  for (const [key, { path: _, data, ...node }] of Object.entries(tree)) {
    const text = JSON.stringify(data ?? {});
    if (!places.has(text)) places.set(text, places.size);
    nodes[key] = { ...node, data: places.get(text) };
  }
  return `{"nodes":${JSON.stringify(nodes)},"details":[${[...places.keys()].join()}]}`;
}

/**
 * Reads a stored tree. Throws if the text is incomplete. Removes nulls, which earlier versions of the app have stored.
 */
export function parseStoredTree(text: string): CalculatorNodes {
  const storedValue: unknown = removeNulls(JSON.parse(text), {
    source: 'the kept presets',
    removesNullMembers: true,
  });
  if (!isRecord(storedValue) || !isRecord(storedValue.nodes))
    throw new Error('The kept presets hold no tree');
  const { nodes, details } = storedValue as unknown as StoredTree;
  const tree = nodes as unknown as CalculatorNodes;
  // Change the nodes in place instead of copying them. There are many, and nothing else uses them yet.
  for (const path in nodes) {
    const node = tree[path] as CalculatorAppTree;
    node.path = path;
    node.data = details[nodes[path]?.data ?? -1];
  }
  return tree;
}
