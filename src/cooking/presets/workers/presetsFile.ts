import { gunzipSync } from 'fflate';
import { Errors } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { systemLog } from '@/base/log';
import { wait } from '@/base/wait';
import { fetchFile } from '@/cloud/rest/http';
import { takeOutNulls } from '@/cloud/soundLists';
import { fileCache } from '@/platform/fileCache';
import { storage } from '@/platform/keyValue';
import type { CalculatorNodes, CalculatorType } from '@/state/calculator/types';
import { readTree, writeTree } from './keptTree';

const isCompressed = ([first, second]: Uint8Array) => first === 0x1f && second === 0x8b;

/** The text of a compressed file. A server may have told the phone to inflate it on its way. */
export async function fetchPresetsFileAndUnzip(url: string): Promise<string> {
  const bytes = await fetchFile(url);
  return new TextDecoder().decode(isCompressed(bytes) ? gunzipSync(bytes) : bytes);
}

export function getPresetsFilenameFromUrl(url: string): string {
  const [path = ''] = url.split('?');
  return path.slice(path.lastIndexOf('/') + 1).replace('.gz', '');
}

/** A plain name, whatever the address holds; nothing when no file was kept. */
function getCachedName(calculatorType: string, treeUrl: string): string | undefined {
  if (!treeUrl) return undefined;
  return `${calculatorType}-${getPresetsFilenameFromUrl(treeUrl)}`.replaceAll(/[^\w.-]/g, '_');
}

function parseTree(text: string): CalculatorNodes {
  const nodes: unknown = takeOutNulls(JSON.parse(text), { source: 'the presets', hasNoNulls: true });
  if (!isRecord(nodes) || !isRecord(nodes.root)) throw new Error('The presets file holds no tree');
  return nodes as unknown as CalculatorNodes;
}

/** What the service said of a category when its kept tree was the newest. */
const keptType = {
  getKey: (deviceCategoryId: string) => `presets.type.${deviceCategoryId}`,
  read: (deviceCategoryId: string): CalculatorType | undefined =>
    JSON.parse(storage.getString(keptType.getKey(deviceCategoryId)) ?? 'null') ?? undefined,
  write: (type: CalculatorType) =>
    storage.set(keptType.getKey(type.device_category_id), JSON.stringify(type)),
};

interface PresetsFile {
  type: CalculatorType;
  treeUrl: string;
  nodes: CalculatorNodes;
  /** Where the address is stored whose file is kept. */
  cacheKey: string;
  name: string;
  earlierName: string | undefined;
}

async function savePresetsFile({ type, treeUrl, nodes, cacheKey, name, earlierName }: PresetsFile) {
  try {
    // People see the presets first.
    await wait(0);
    await fileCache.write(name, writeTree(nodes));
    storage.set(cacheKey, treeUrl);
    keptType.write(type);
    if (earlierName && earlierName !== name) await fileCache.remove(earlierName);
  } catch (error) {
    systemLog.error('Failed to save presets file. Error:', error);
  }
}

/** The phone may have thrown it away, or have kept only a part. */
async function readKept(name: string): Promise<CalculatorNodes | undefined> {
  try {
    const text = await fileCache.read(name);
    return text === undefined ? undefined : readTree(text);
  } catch (error) {
    systemLog.error('Failed to read the kept presets file:', error);
    return undefined;
  }
}

interface LoadedPresets {
  nodes: CalculatorNodes;
  /** Keeps them for the next start of the app, when they were downloaded. */
  save?: () => Promise<void>;
}

/** The whole tree of a category. A new one has a new address, so that one address is downloaded once. */
export async function loadPresetsFile(type: CalculatorType | undefined): Promise<LoadedPresets> {
  const { calculator_type: treeType = '', tree_url: treeUrl = '' } = type?.versions?.[0] ?? {};
  const name = getCachedName(treeType, treeUrl);
  if (!type || !name) throw Errors.RequestFailed({ message: 'There are no presets for this appliance' });
  const cacheKey = `presets.treeUrl.${treeType}`;
  const storedUrl = storage.getString(cacheKey) ?? '';
  const kept = storedUrl === treeUrl ? await readKept(name) : undefined;
  if (kept) {
    keptType.write(type);
    return { nodes: kept };
  }

  const nodes = parseTree(await fetchPresetsFileAndUnzip(treeUrl));
  const earlierName = getCachedName(treeType, storedUrl);
  return { nodes, save: () => savePresetsFile({ type, treeUrl, nodes, cacheKey, name, earlierName }) };
}

/** What the phone has of a category's presets, for when the cloud is out of reach. Nothing when they aren't whole. */
export async function loadKeptPresets(deviceCategoryId: string) {
  try {
    const type = keptType.read(deviceCategoryId);
    const { calculator_type: treeType = '', tree_url: treeUrl = '' } = type?.versions?.[0] ?? {};
    const name = getCachedName(treeType, treeUrl);
    const nodes = name && (await readKept(name));
    return type && nodes ? { type, nodes } : undefined;
  } catch (error) {
    systemLog.error('Failed to read what kept presets are for:', error);
    return undefined;
  }
}
