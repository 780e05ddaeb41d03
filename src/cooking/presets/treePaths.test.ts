/*
 * Checks the path helpers on a small hand-made tree, where category and cut count as parts of the
 * food's name and prep doesn't.
 */
import { expect, test } from 'vitest';
import { getSelectedNodesFromResultPath, isNodeLastFoodSection, selectedNodesFoodPath } from './treePaths';

const node = (path: string, section_key: string, children: string[] = []) => ({
  node_id: path,
  name: path,
  path,
  section_key,
  children,
});
const pathNodes = [
  node('root|beef', 'category', ['root|beef|ribeye']),
  node('root|beef|ribeye', 'cut', ['root|beef|ribeye|grill']),
  node('root|beef|ribeye|grill', 'prep'),
  node('root|eggs', 'category'),
];
const nodes = Object.fromEntries(pathNodes.map((entry) => [entry.path, entry]));

test('the choice that completes the name of the food is found', () => {
  // Beef isn't last, because its first child is a cut. Ribeye is, as a prep follows, and so is
  // eggs, which has no children.
  expect(pathNodes.map(({ path }) => isNodeLastFoodSection(nodes, path))).toEqual([false, true, false, true]);
  expect(isNodeLastFoodSection(nodes, 'root|fish')).toBe(false);
  expect(selectedNodesFoodPath(pathNodes.slice(0, 3))).toBe('root|beef|ribeye');
  expect(selectedNodesFoodPath(pathNodes.slice(2, 3))).toBeUndefined();
});

test('the choices that led to a preset are found by the preset’s path', () => {
  const names = getSelectedNodesFromResultPath('root|beef|ribeye|rare|results', nodes).map(
    (entry) => entry?.path,
  );
  // The results segment is cut off and root is skipped. The rare node isn't in the tree, so its
  // place holds undefined.
  expect(names).toEqual(['root|beef', 'root|beef|ribeye', undefined]);
});
