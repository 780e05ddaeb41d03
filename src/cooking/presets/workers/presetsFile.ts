import { gunzipSync } from 'fflate';
import { Errors } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import { removeNulls } from '@/cloud/removeNulls';
import { fetchFile } from '@/cloud/rest/http';
import { fileCache } from '@/platform/fileCache';
import { storage } from '@/platform/keyValue';
import type { CalculatorNodes, CalculatorType } from '@/state/calculator/types';
import { parseStoredTree, serializeStoredTree } from './storedTree';

const isCompressed = ([first, second]: Uint8Array) => first === 0x1f && second === 0x8b;

/** Returns the text of a compressed file. Depending on the server, it may already be decompressed. */
export async function fetchPresetsFileAndUnzip(url: string): Promise<string> {
  const bytes = await fetchFile(url);
  return new TextDecoder().decode(isCompressed(bytes) ? gunzipSync(bytes) : bytes);
}

export function getPresetsFilenameFromUrl(url: string): string {
  const [path = ''] = url.split('?');
  return path.slice(path.lastIndexOf('/') + 1).replace('.gz', '');
}

/** Returns a valid file name for the address of a tree. Undefined without an address. */
function getCachedName(calculatorType: string, treeUrl: string): string | undefined {
  if (!treeUrl) return undefined;
  return `${calculatorType}-${getPresetsFilenameFromUrl(treeUrl)}`.replaceAll(/[^\w.-]/g, '_');
}

function parseTree(text: string): CalculatorNodes {
  const nodes: unknown = removeNulls(JSON.parse(text), { source: 'the presets', removesNullMembers: true });
  if (!isRecord(nodes) || !isRecord(nodes.root)) throw new Error('The presets file holds no tree');
  return nodes as unknown as CalculatorNodes;
}

/** Stores the service's description of an appliance category, together with the tree to which it belongs. */
const storedType = {
  getKey: (deviceCategoryId: string) => `presets.type.${deviceCategoryId}`,
  read: (deviceCategoryId: string): CalculatorType | undefined =>
    JSON.parse(storage.getString(storedType.getKey(deviceCategoryId)) ?? 'null') ?? undefined,
  write: (type: CalculatorType) =>
    storage.set(storedType.getKey(type.device_category_id), JSON.stringify(type)),
};

interface PresetsFile {
  type: CalculatorType;
  treeUrl: string;
  nodes: CalculatorNodes;
  /** Storage key for the address of the stored file. */
  cacheKey: string;
  name: string;
  earlierName: string | undefined;
}

async function savePresetsFile({ type, treeUrl, nodes, cacheKey, name, earlierName }: PresetsFile) {
  try {
    // Let the app show the presets first.
    await wait(0);
    await fileCache.write(name, serializeStoredTree(nodes));
    storage.set(cacheKey, treeUrl);
    storedType.write(type);
    if (earlierName && earlierName !== name) await fileCache.remove(earlierName);
  } catch (error) {
    systemLog.error('Failed to save presets file. Error:', error);
  }
}

/** Returns the stored tree. Undefined if the phone has deleted the file or stored only a part of it. */
async function readStoredTree(name: string): Promise<CalculatorNodes | undefined> {
  try {
    const text = await fileCache.read(name);
    return text === undefined ? undefined : parseStoredTree(text);
  } catch (error) {
    systemLog.error('Failed to read the kept presets file:', error);
    return undefined;
  }
}

interface LoadedPresets {
  nodes: CalculatorNodes;
  /** Stores the presets for the next start of the app. Undefined if they weren't downloaded. */
  save?: () => Promise<void>;
}

/** Returns the whole tree of a category. A new tree has a new address, so each address is downloaded only once. */
export async function loadPresetsFile(type: CalculatorType | undefined): Promise<LoadedPresets> {
  const { calculator_type: treeType = '', tree_url: treeUrl = '' } = type?.versions?.[0] ?? {};
  const name = getCachedName(treeType, treeUrl);
  if (!type || !name) throw Errors.RequestFailed({ message: 'There are no presets for this appliance' });
  const cacheKey = `presets.treeUrl.${treeType}`;
  const storedUrl = storage.getString(cacheKey) ?? '';
  const storedNodes = storedUrl === treeUrl ? await readStoredTree(name) : undefined;
  if (storedNodes) {
    storedType.write(type);
    return { nodes: storedNodes };
  }

  const nodes = parseTree(await fetchPresetsFileAndUnzip(treeUrl));
  const earlierName = getCachedName(treeType, storedUrl);
  return { nodes, save: () => savePresetsFile({ type, treeUrl, nodes, cacheKey, name, earlierName }) };
}

/**
 * Returns the stored presets of a category, in case the cloud can't be reached. Undefined if they are missing or
 * incomplete.
 */
export async function loadStoredPresets(deviceCategoryId: string) {
  try {
    const type = storedType.read(deviceCategoryId);
    const { calculator_type: treeType = '', tree_url: treeUrl = '' } = type?.versions?.[0] ?? {};
    const name = getCachedName(treeType, treeUrl);
    const nodes = name && (await readStoredTree(name));
    return type && nodes ? { type, nodes } : undefined;
  } catch (error) {
    systemLog.error('Failed to read what kept presets are for:', error);
    return undefined;
  }
}
