const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { arrangeChunks } = require('./scripts/browserChunks.ts');
const { findReplacement } = require('./scripts/replacedModules.ts');

/** Lets a crash report find its program's source map. Only who sends those needs it. */
function nameProgram() {
  const { unstableBeforeAssetSerializationDebugIdPlugin } = require('@sentry/react-native/metro');
  return [unstableBeforeAssetSerializationDebugIdPlugin];
}

const config = getDefaultConfig(__dirname, {
  unstable_beforeAssetSerializationPlugins: process.env.SENTRY_AUTH_TOKEN ? nameProgram() : [],
});
const { getTransformOptions } = config.transformer;

/**
 * Phones get one program with everything in it. A module of it runs when it is first used, not when the app starts: the
 * first screen needs one in five of those that are imported on the way to it. Browsers load parts, and run them whole.
 */
config.transformer.getTransformOptions = async (entryPoints, options, ...rest) => {
  const found = await getTransformOptions?.(entryPoints, options, ...rest);
  return { ...found, transform: { ...found?.transform, inlineRequires: options.platform !== 'web' } };
};

/** Tests and builds write these while somebody runs the app. The bundler would watch them, and ends where a folder becomes a file. */
const written = ['.cache', 'dist', 'node_modules/.vite'].map((folder) => {
  // Xcode and Android Studio run this with the machine's own Node.js, which may not know RegExp.escape yet.
  const path = join(__dirname, folder).replace(/\W/g, '\\$&');
  return new RegExp(`^${path}\\b`);
});
config.resolver.blockList = [config.resolver.blockList, written].flat();

config.resolver.resolveRequest = (context, name, platform) => {
  const found = context.resolveRequest(context, name, platform);
  const filePath = findReplacement(found.filePath);
  return filePath ? { ...found, filePath } : found;
};

const { customSerializer } = config.serializer;

config.serializer.customSerializer = async (entryFile, preModules, graph, options) => {
  const program = await customSerializer(entryFile, preModules, graph, options);
  const isForBrowsers = graph.transformOptions.platform === 'web' && program.artifacts;
  return isForBrowsers ? { ...program, artifacts: arrangeChunks(program.artifacts) } : program;
};

module.exports = config;
