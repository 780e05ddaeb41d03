import type { CalculatorAppTree, CalculatorNodes } from '@/state/calculator/types';
import { isFoodSection } from './sections';

/** Separates the nodes of a path. */
export const SEPARATOR = '|';

export const ROOT = 'root';

/** Returns the path of a node's parent. The parent's children are all choices on the node's level. */
export const getParentPath = (path: string): string => path.split(SEPARATOR).slice(0, -1).join(SEPARATOR);

/** Whether this node completes the name of the food. All further choices only say how it is cooked. */
export function isNodeLastFoodSection(nodes: CalculatorNodes, path: string): boolean {
  const node = nodes[path];
  const child = nodes[node?.children?.[0] ?? ''];
  return isFoodSection(node?.section_key) && !isFoodSection(child?.section_key);
}

/** Returns the path of the food itself, from the choices that lead to its preset. */
export const selectedNodesFoodPath = (selectedNodes: readonly CalculatorAppTree[]): string | undefined =>
  selectedNodes.findLast(({ section_key }) => isFoodSection(section_key))?.path;

/** Returns all choices from the food's category down to a node. Undefined for nodes that aren't loaded. */
export function getNodesOnPath(path: string, nodes: CalculatorNodes): (CalculatorAppTree | undefined)[] {
  const segments = path.split(SEPARATOR);
  return segments.slice(1).map((_, index) => nodes[segments.slice(0, index + 2).join(SEPARATOR)]);
}

/** Returns the choices that led to a preset. */
export const getSelectedNodesFromResultPath = (resultPath: string, nodes: CalculatorNodes) =>
  getNodesOnPath(getParentPath(resultPath), nodes);
