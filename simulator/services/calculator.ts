/*
 * Serves trees of cooking presets, one for each calculator type, as a whole compressed file, in
 * parts or through a search. A tree maps paths such as root|beef|steak to nodes, and a node names
 * its children by their paths. Requests choose a type, get its tree through treeOf and turn the
 * nodes into JSON with full picture URLs. If the simulation sets a number of preset nodes, an
 * enlarged tree takes the place of the normal one everywhere, and the version changes with it.
 */
import { gzipSync } from 'node:zlib';
import type { Cloud } from '../cloud.ts';
import {
  type CalculatorType,
  enlargePresetTree,
  PRESET_VERSION,
  type PresetNode,
  type PresetTree,
  presetTrees,
  quickPicks,
  resultOptions,
} from '../content/presets/trees.ts';
import { HttpError } from '../frame/http.ts';
import { file, route } from '../frame/rest.ts';
import { categoryIds } from './appliances.ts';

const types: CalculatorType[] = ['ASC', 'AST', 'ASO'];

/**
 * Types of presets, keyed by appliance category. The app sends either its own number for the category or the devices
 * service's id.
 */
const typeOfCategory: Record<string, CalculatorType | undefined> = {
  2: 'ASC',
  3: 'AST',
  4: 'ASO',
  [categoryIds.cooker]: 'ASC',
  [categoryIds.thermometer]: 'AST',
  [categoryIds.oven]: 'ASO',
};

const treeOf = ({ presetNodes }: Cloud, type: CalculatorType) =>
  presetNodes ? enlargePresetTree(type, presetNodes) : presetTrees[type];
/**
 * The node count is part of the version, so trees of different sizes have different file names: a
 * count of 5000 adds -5000.
 */
const versionOf = ({ presetNodes }: Cloud) =>
  presetNodes ? `${PRESET_VERSION}-${presetNodes}` : PRESET_VERSION;
/**
 * The advertised URL and the download route both use this name, so they can't drift apart.
 */
const fileOf = (cloud: Cloud, type: CalculatorType) => `${type}-${versionOf(cloud)}.json.gz`;

/**
 * Undefined and empty lists give an empty array, and "a,,b" gives a and b. Without the filter, an
 * empty list would hold one empty string and look like a request.
 */
const split = (list = '') => list.split(',').filter(Boolean);
/**
 * Paths that aren't in the tree are left out.
 */
const childrenOf = (tree: PresetTree, { children }: PresetNode) =>
  children.flatMap((path) => tree.get(path) ?? []);

/** Replaces the names of pictures, which have no file extension, by their URLs. */
const writePictures = (cloud: Cloud, value: unknown) =>
  JSON.stringify(value).replaceAll(/"((?:ico|img)_\w+)"/g, `"${cloud.url}/media/$1.png"`);

/**
 * The detour through text also makes a copy, so the shared tree keeps its short picture names.
 */
const serializeNode = (cloud: Cloud, node: PresetNode): PresetNode => JSON.parse(writePictures(cloud, node));

/**
 * Here the children are node ids instead of paths. They are looked up in the tree of the node's
 * own type.
 */
export const serializeNodeWithChildIds = (cloud: Cloud, node: PresetNode) => ({
  ...serializeNode(cloud, node),
  children: childrenOf(treeOf(cloud, node.calculator_type), node).map(({ node_id }) => node_id),
});

/** Returns the nodes and those below them, `levels` levels in all. */
function withLevels(tree: PresetTree, nodes: PresetNode[], levels: number): PresetNode[] {
  // One level means just the given nodes, two adds their children. Nodes come out level by level,
  // and the empty check ends the recursion at the leaves even if `levels` is huge.
  if (levels <= 0 || nodes.length === 0) return [];
  const below = nodes.flatMap((node) => childrenOf(tree, node));
  return [...nodes, ...withLevels(tree, below, levels - 1)];
}

function ancestorsOf(tree: PresetTree, { path }: PresetNode): PresetNode[] {
  const segments = path.split('|').slice(0, -1);
  // The root is left out, and the order is from the top down. For root|beef|steak|rare the
  // segments are root, beef and steak, so the lookups are root|beef and root|beef|steak.
  return segments.slice(1).flatMap((_, index) => tree.get(segments.slice(0, index + 2).join('|')) ?? []);
}

/**
 * "Rib-eye, 2 cm" becomes rib, eye, 2 and cm. A query without letters or digits gives an empty
 * list.
 */
const wordsOf = (query: string) => query.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

function mark(name: string, words: string[]) {
  // Words consist of letters and digits, so they need no escaping in the pattern. The list must
  // not be empty, because an empty pattern matches at every position. The search meets this
  // condition, since an empty list finds no nodes to mark.
  return name.replaceAll(new RegExp(words.join('|'), 'gi'), '<em>$&</em>');
}

/**
 * Finds nodes whose name contains a word of the query. The other words may be in the names above the node. Names that
 * start with the query come first.
 */
function find(tree: PresetTree, nodes: PresetNode[], query: string): PresetNode[] {
  const words = wordsOf(query);
  const begins = ({ name }: PresetNode) => Number(name.toLowerCase().startsWith(words.join(' ')));
  return nodes
    .filter((node) => {
      const name = node.name.toLowerCase();
      // For "beef steak", a node Steak below Beef passes: its own name has one word and the full
      // path has both. Beef itself fails the second test, and a node Rare below Steak fails this
      // one. An empty query ends here for every node.
      if (!words.some((word) => name.includes(word))) return false;
      const fullPath = [...ancestorsOf(tree, node).map((ancestor) => ancestor.name.toLowerCase()), name].join(
        ' ',
      );
      return words.every((word) => fullPath.includes(word));
    })
    .sort((first, second) => begins(second) - begins(first));
}

export const calculator = [
  route({
    method: 'GET',
    path: '/calculator-types',
    auth: 'none',
    query: {
      device_category_id: 'text',
      type: ['app'],
      include_active_version: 'boolean',
      app_version: 'text',
      firmware_version: 'text',
    },
    handle({ query: { device_category_id, type, include_active_version } }, cloud) {
      const calculator_type = typeOfCategory[device_category_id];
      // An unknown category gets an empty list, not an error.
      if (!calculator_type) return [];
      const version = {
        calculator_type,
        version: versionOf(cloud),
        node_id: treeOf(cloud, calculator_type).get('root')?.node_id,
        tree_url: `${cloud.url}/calculator/presets/${fileOf(cloud, calculator_type)}`,
        tree_quick_picks: quickPicks(calculator_type),
      };
      return [
        { device_category_id, type, calculator_type, versions: include_active_version ? [version] : [] },
      ];
    },
  }),
  route({
    method: 'GET',
    path: '/presets/{file}',
    auth: 'none',
    handle({ params }, cloud) {
      // The whole name is compared, version included, so a name with another version gets a 404.
      const type = types.find((candidate) => params.file === fileOf(cloud, candidate));
      if (!type) throw new HttpError(404, 'NotFound', 'There is no such presets file');
      // The file is one object keyed by path, and its children stay paths.
      const text = writePictures(cloud, Object.fromEntries(treeOf(cloud, type)));
      return file(gzipSync(text), 'application/gzip');
    },
  }),
  route({
    method: 'GET',
    path: '/app-tree-paginate',
    auth: 'none',
    query: {
      ids: 'text?',
      path: 'text?',
      levels: 'number?',
      version: 'text?',
      calculator_type: 'text?',
    },
    handle({ query: { ids, path, levels = 1, calculator_type } }, cloud) {
      const wantedTypes = types.filter((type) => !calculator_type || calculator_type === type);
      const [wantedIds, wantedPaths] = [split(ids), split(path)];
      // Nodes asked for by id are keyed by id and list child ids; those asked for by path are
      // keyed by path and list child paths. Equal keys collapse into one entry, and the last one
      // wins. That removes nodes reached twice, but also means that a path found in several trees
      // shows the node of the last type.
      return Object.fromEntries(
        wantedTypes.flatMap((type) => {
          const tree = treeOf(cloud, type);
          const named = wantedIds.length
            ? [...tree.values()].filter(({ node_id }) => wantedIds.includes(node_id))
            : [];
          const placed = wantedPaths.flatMap((wantedPath) => tree.get(wantedPath) ?? []);
          return [
            ...withLevels(tree, named, levels).map((node) => [
              node.node_id,
              serializeNodeWithChildIds(cloud, node),
            ]),
            ...withLevels(tree, placed, levels).map((node) => [node.path, serializeNode(cloud, node)]),
          ];
        }),
      );
    },
  }),
  route({
    method: 'GET',
    path: '/result-options',
    auth: 'none',
    query: { include_subresults: 'boolean?', calculator_type: 'text?' },
    handle: ({ query }) => resultOptions[query.calculator_type as CalculatorType] ?? [],
  }),
  route({
    method: 'GET',
    path: '/search',
    auth: 'none',
    query: {
      query: 'text',
      version: 'text',
      calculator_type: 'text',
      section_name: 'text?',
      section_key: 'text?',
      include_suggestion: 'boolean?',
      full_path_search: 'boolean?',
      size: 'number?',
    },
    handle(
      { query: { query, calculator_type, section_name, section_key, include_suggestion, size = 10 } },
      cloud,
    ) {
      const show = calculator_type === 'ASC' ? serializeNodeWithChildIds : serializeNode;
      // An unknown type searches an empty tree and so returns no hits.
      const tree: PresetTree = types.includes(calculator_type as CalculatorType)
        ? treeOf(cloud, calculator_type as CalculatorType)
        : new Map();
      // An absent filter lets every node through. With a filter, a node without that section
      // counts as an empty string, which split never returns, so it is dropped.
      const nodes = [...tree.values()].filter(
        (node) =>
          (!section_key || split(section_key).includes(node.section_key ?? '')) &&
          (!section_name || split(section_name).includes(node.section_name ?? '')),
      );
      const words = wordsOf(query);
      const found = find(tree, nodes, query);
      const [start = ''] = words;
      // The suggestion is the first node that shares the first two letters of the query: "staek"
      // can suggest Steak. It is returned only if the search found nothing. The check of `start`
      // matters because every name starts with an empty string.
      const similar = nodes.find(({ name }) => start && name.toLowerCase().startsWith(start.slice(0, 2)));
      return {
        hits: {
          hits: found.slice(0, size).map((node) => ({
            _id: node.node_id,
            _source: {
              ...show(cloud, node),
              ancestors: ancestorsOf(tree, node).map((ancestor) => show(cloud, ancestor)),
            },
            highlight: {
              name: [mark(node.name, words)],
              'ancestors.name': ancestorsOf(tree, node).map(({ name }) => mark(name, words)),
            },
          })),
        },
        suggest_options: include_suggestion && found.length === 0 && similar ? [{ text: similar.name }] : [],
      };
    },
  }),
];
