/*
 * Holds back importing modules until the browser command `awaitFrame` has finished.
 */
import { commands } from 'vitest/browser';

await commands.awaitFrame();
