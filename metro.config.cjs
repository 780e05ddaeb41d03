const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { mergeChunks } = require('./scripts/browserChunks.ts');
const { findReplacement } = require('./scripts/replacedModules.ts');

/**
 * Returns the plugin that gives the bundle an id, by which crash reports find its source map. Only builds that upload
 * source maps need it.
 */
function nameProgram() {
  const { unstableBeforeAssetSerializationDebugIdPlugin } = require('@sentry/react-native/metro');
  return [unstableBeforeAssetSerializationDebugIdPlugin];
}

const config = getDefaultConfig(__dirname, {
  unstable_beforeAssetSerializationPlugins: process.env.SENTRY_AUTH_TOKEN ? nameProgram() : [],
});
const { getTransformOptions } = config.transformer;

/**
 * Phones load one bundle with all modules. There a module runs when it is first used, not when it is imported: the
 * first screen needs only a fifth of the modules imported for it. Browsers load the app in chunks, whose modules run at
 * once.
 */
config.transformer.getTransformOptions = async (entryPoints, options, ...rest) => {
  const found = await getTransformOptions?.(entryPoints, options, ...rest);
  return { ...found, transform: { ...found?.transform, inlineRequires: options.platform !== 'web' } };
};

/**
 * Folders that tests and builds change while the app is running. The bundler must not watch them: it exits when a
 * folder is replaced by a file.
 */
const written = ['.cache', 'dist', 'node_modules/.vite'].map((folder) => {
  // Xcode and Android Studio run this file with the installed Node.js, which may be too old for RegExp.escape.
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
  return isForBrowsers ? { ...program, artifacts: mergeChunks(program.artifacts) } : program;
};

module.exports = config;
