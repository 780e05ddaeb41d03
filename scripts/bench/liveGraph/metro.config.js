/**
 * Lets Metro bundle this folder as an app although its packages and shared source lie three
 * folders up.
 */
const { resolve } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
const root = resolve(__dirname, '../../..');
config.watchFolders = [resolve(root, 'node_modules'), resolve(root, 'src')];
config.resolver.nodeModulesPaths = [resolve(root, 'node_modules')];
module.exports = config;
