import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { isFoodSection } from './sections';

/** Between the nodes of a path. */
export const SEPARATOR = '|';

export const ROOT = 'root';

/** Where a node's alternatives hang. */
export const getParentPath = (path: string): string => path.split(SEPARATOR).slice(0, -1).join(SEPARATOR);

/** Whether the food is known with this node, and all that follows only says how it is cooked. */
export function isNodeLastFoodSection(nodes: CalculatorNodes, path: string): boolean {
  const node = nodes[path];
  const child = nodes[node?.children?.[0] ?? ''];
  return isFoodSection(node?.section_key) && !isFoodSection(child?.section_key);
}

/** Where the food itself stands among the nodes that lead to its preset. */
export const selectedNodesFoodPath = (selectedNodes: readonly CalculatorAppTree[]): string | undefined =>
  selectedNodes.findLast(({ section_key }) => isFoodSection(section_key))?.path;

/** All choices down to a node, from the food's category on. One that isn't loaded leaves its place empty. */
export function getNodesOnPath(path: string, nodes: CalculatorNodes): (CalculatorAppTree | undefined)[] {
  const segments = path.split(SEPARATOR);
  return segments.slice(1).map((_, index) => nodes[segments.slice(0, index + 2).join(SEPARATOR)]);
}

/** The choices that led to a preset. */
export const getSelectedNodesFromResultPath = (resultPath: string, nodes: CalculatorNodes) =>
  getNodesOnPath(getParentPath(resultPath), nodes);
