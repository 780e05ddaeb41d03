import { gzipSync } from 'node:zlib';
import type { Cloud } from '../cloud.ts';
import {
  foodPaths,
  PRESET_VERSION,
  type PresetNode,
  presetTrees,
  resultOptions,
} from '../content/presets.ts';
import { Refusal } from '../frame/http.ts';
import { file, route } from '../frame/rest.ts';
import { categoryIds } from './appliances.ts';

type CalculatorType = keyof typeof presetTrees;

const types: CalculatorType[] = ['ASC', 'AST', 'ASO'];

/** The app names an appliance category by its own number or by the devices service's id. */
const typeOfCategory: Record<string, CalculatorType | undefined> = {
  2: 'ASC',
  3: 'AST',
  4: 'ASO',
  [categoryIds.cooker]: 'ASC',
  [categoryIds.thermometer]: 'AST',
  [categoryIds.oven]: 'ASO',
};

const allNodes = () => types.flatMap((type) => [...presetTrees[type].values()]);
const split = (list = '') => list.split(',').filter(Boolean);
const childrenOf = ({ calculator_type, children }: PresetNode) =>
  children.flatMap((path) => presetTrees[calculator_type].get(path) ?? []);

/** A node with the addresses of its pictures. */
export function showNode(cloud: Cloud, { icon, image, ...node }: PresetNode) {
  const addressOf = (name: string | undefined) => name && `${cloud.url}/media/${name}.png`;
  return { ...node, icon: addressOf(icon), data: { ...node.data, image: addressOf(image) } };
}

const showById = (cloud: Cloud, node: PresetNode) => ({
  ...showNode(cloud, node),
  children: childrenOf(node).map(({ node_id }) => node_id),
});

/** The nodes and so many levels below them. */
function withLevels(nodes: PresetNode[], levels: number): PresetNode[] {
  return levels <= 0 ? [] : [...nodes, ...withLevels(nodes.flatMap(childrenOf), levels - 1)];
}

function ancestorsOf({ calculator_type, path }: PresetNode): PresetNode[] {
  const segments = path.split('|').slice(0, -1);
  return segments
    .slice(1)
    .flatMap((_, index) => presetTrees[calculator_type].get(segments.slice(0, index + 2).join('|')) ?? []);
}

function mark(name: string, query: string) {
  const start = name.toLowerCase().indexOf(query);
  if (start < 0) return name;
  const end = start + query.length;
  return `${name.slice(0, start)}<em>${name.slice(start, end)}</em>${name.slice(end)}`;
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
      if (!calculator_type) return [];
      const version = {
        calculator_type,
        version: PRESET_VERSION,
        node_id: presetTrees[calculator_type].get('root')?.node_id,
        tree_url: `${cloud.url}/calculator/presets/${calculator_type}-${PRESET_VERSION}.json.gz`,
        tree_quick_picks: foodPaths(calculator_type).slice(0, 4),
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
      const type = types.find((candidate) => params.file === `${candidate}-${PRESET_VERSION}.json.gz`);
      if (!type) throw new Refusal(404, 'NotFound', 'There is no such presets file');
      const nodes = [...presetTrees[type]].map(([path, node]) => [path, showNode(cloud, node)]);
      return file(gzipSync(JSON.stringify(Object.fromEntries(nodes))), 'application/gzip');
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
      const nodes = allNodes().filter((node) => !calculator_type || calculator_type === node.calculator_type);
      const isWanted = (list: string | undefined, key: string) => split(list).includes(key);
      const named = withLevels(
        nodes.filter(({ node_id }) => isWanted(ids, node_id)),
        levels,
      );
      const placed = withLevels(
        nodes.filter((node) => isWanted(path, node.path)),
        levels,
      );
      return Object.fromEntries([
        ...named.map((node) => [node.node_id, showById(cloud, node)]),
        ...placed.map((node) => [node.path, showNode(cloud, node)]),
      ]);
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
      const show = calculator_type === 'ASC' ? showById : showNode;
      const text = query.trim().toLowerCase();
      const nodes = [...(presetTrees[calculator_type as CalculatorType]?.values() ?? [])].filter(
        (node) =>
          (!section_key || split(section_key).includes(node.section_key ?? '')) &&
          (!section_name || split(section_name).includes(node.section_name ?? '')),
      );
      const found = nodes.filter(({ name }) => text && name.toLowerCase().includes(text));
      const similar = nodes.filter(({ name }) => text && name.toLowerCase().startsWith(text.slice(0, 2)));
      return {
        hits: {
          hits: found.slice(0, size).map((node) => ({
            _id: node.node_id,
            _source: {
              ...show(cloud, node),
              ancestors: ancestorsOf(node).map((ancestor) => show(cloud, ancestor)),
            },
            highlight: {
              name: [mark(node.name, text)],
              'ancestors.name': ancestorsOf(node).map(({ name }) => mark(name, text)),
            },
          })),
        },
        suggest_options:
          include_suggestion && found.length === 0
            ? similar.slice(0, 1).map(({ name }) => ({ text: name }))
            : [],
      };
    },
  }),
];
