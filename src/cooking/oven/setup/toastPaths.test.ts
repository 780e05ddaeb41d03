import { expect, test } from 'vitest';
import { presetTrees } from '../../../../simulator/content/presets/trees';
import { TOAST_MANUAL_PATHS, TOAST_ROOT_PATH } from './toastPaths';

test("the oven's toast presets include bread and bagels", () => {
  const tree = presetTrees.ASO;
  const options = tree.get(TOAST_ROOT_PATH)?.children ?? [];
  const presets = options.flatMap((path) => tree.get(path)?.children ?? []);
  expect(presets).toEqual(expect.arrayContaining([...TOAST_MANUAL_PATHS]));
});
