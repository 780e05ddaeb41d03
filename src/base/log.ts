/** Ranks of the log levels. Messages below the configured level are skipped. */
const levels = { debug: 0, info: 1, warn: 2, error: 3 } as const;
export type Level = keyof typeof levels;

const extensionColors = {
  ANALYTICS: 'DarkOliveGreen',
  SAGA: 'DarkSlateBlue',
  GRAPHQL: 'RebeccaPurple',
  SYSTEM: 'Sienna',
  NAVIGATION: 'DarkSlateGray',
  AUTH: 'Teal',
} as const;
type Extension = keyof typeof extensionColors;

interface TransportOptions {
  editorName?: string;
  traceLevels?: readonly Level[];
  collapseLogGroup?: boolean;
  colors: Record<Level, string>;
  extensionColors: Record<Extension, string>;
}

interface LogRecord {
  rawMsg: unknown;
  level: { text: Level };
  extension?: Extension;
  options: TransportOptions;
}

const EDITOR_LINK = 'editor://file';

/**
 * Sorts the parts of a message. Texts are joined without a separator, an error adds a space and
 * its message, and other values go to `extras` in their order. A value that isn't a list counts as
 * a list of one.
 */
function splitMessage(rawMsg: unknown, editorName: string) {
  let text = '';
  let editorLink = '';
  const extras: unknown[] = [];
  for (const part of Array.isArray(rawMsg) ? rawMsg : [rawMsg]) {
    if (typeof part === 'string' && part.startsWith(EDITOR_LINK)) {
      editorLink += `${editorName}://file${part.slice(EDITOR_LINK.length)}`;
    } else if (typeof part === 'string') text += part;
    else if (part instanceof Error) text += ` ${part.message}`;
    else extras.push(part);
  }
  return { text, editorLink, extras };
}

/** Writes a message to the developer console as a group: a styled line, then the other values. */
export function consoleTransport(record?: LogRecord): boolean {
  if (!record) return false;
  const { rawMsg, level, extension, options } = record;
  const { editorName = 'cursor', traceLevels = ['warn', 'error'], collapseLogGroup = true } = options;
  const { text, editorLink, extras } = splitMessage(rawMsg, editorName);

  const levelStyle = `font-weight: normal; color: ${options.colors[level.text]};`;
  const time = `%c${new Date().toLocaleTimeString()} | `;
  // The console gives each %c the next style, so markers and styles must agree in number and
  // order: three with a channel, two without. The last one ends the channel's background.
  const line = `${time}${extension ? `%c${extension}` : ''}%c | ${level.text.toUpperCase()} : ${text}`;
  const styles = [line, levelStyle];
  if (extension) {
    const background = options.extensionColors[extension];
    styles.push(`font-weight: normal; background-color: ${background}; padding:2px;`);
  }
  styles.push(levelStyle);

  if (collapseLogGroup) console.groupCollapsed(...styles);
  else console.group(...styles);
  if (extras.length > 0) console.log(...extras);
  if (editorLink) console.log(editorLink);
  // Must run before `groupEnd`, so that the trace stays inside the group.
  if (traceLevels.includes(level.text)) console.trace();
  console.groupEnd();
  return true;
}

const config = {
  severity: 'debug' as Level,
  transport: consoleTransport,
  levels,
  transportOptions: {
    editorName: 'cursor',
    traceLevels: ['warn', 'error'] as Level[],
    collapseLogGroup: true,
    colors: { debug: '#EDEEEE', info: '#9ABBDB', warn: '#ECD79E', error: '#FD7E7E' },
    extensionColors,
  },
  enabledExtensions: Object.keys(extensionColors) as Extension[],
};

export function getConfig() {
  return config;
}

type Write = (message: string, ...values: unknown[]) => void;
export type LogChannel = Record<Level, Write>;

/**
 * Reads the settings once, when the channel is created. Assigning another severity or transport to
 * the config later doesn't affect existing channels. A change inside `transportOptions` does,
 * because they keep that object itself.
 */
function createChannel(extension: Extension): LogChannel {
  const { severity, transport, transportOptions, enabledExtensions } = getConfig();
  const writer =
    (level: Level): Write =>
    (...rawMsg) => {
      // Release builds write no logs, because nobody reads their console.
      if (!__DEV__ || levels[level] < levels[severity] || !enabledExtensions.includes(extension)) return;
      // The rest parameter makes `rawMsg` a list even for a single text, and `splitMessage` takes
      // it apart again.
      transport({ rawMsg, level: { text: level }, extension, options: transportOptions });
    };
  return { debug: writer('debug'), info: writer('info'), warn: writer('warn'), error: writer('error') };
}

export const analyticsLog = createChannel('ANALYTICS');
/** Messages of long-running workers (sagas). */
export const sagaLog = createChannel('SAGA');
/**
 * The same channel under a second name, so its messages are also marked SAGA.
 */
export const workerLog = sagaLog;
export const graphqlLog = createChannel('GRAPHQL');
/** Messages that have no channel of their own. */
export const systemLog = createChannel('SYSTEM');
export const navigationLog = createChannel('NAVIGATION');
export const authLog = createChannel('AUTH');
