import type { Reporter, TestCase, TestModule } from 'vitest/node';

/** Returns why and where a test failed before it passed. */
const listFailures = (test: TestCase): string[] =>
  (test.result().errors ?? []).map(({ message, stacks = [] }) => {
    // Leave out the line numbers for tests of views. They are wrong, because views are loaded without source maps.
    const hasLines = !test.project.isBrowserEnabled();
    const place = hasLines ? stacks.find(({ file }) => file === test.module.moduleId) : undefined;
    return `${place ? `line ${place.line}: ` : ''}${message}`.replaceAll('\n', '\n    ');
  });

/** Lists the tests that only passed when retried, after all other output. They need to be fixed. */
export class RetriedTestsReporter implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]): void {
    const tests = modules.flatMap(({ children }) => [...children.allTests()]);
    const flaky = tests.filter((test) => test.diagnostic()?.flaky);
    if (flaky.length === 0) return;
    console.log(`\nTests that only passed when retried, and need to be fixed (${flaky.length}):`);
    for (const test of flaky) {
      console.log(`  ${test.module.relativeModuleId} > ${test.fullName}`);
      for (const failure of listFailures(test)) console.log(`    ${failure}`);
    }
    const count = (state: string) => tests.filter((test) => test.result().state === state).length;
    console.log(`\n${count('passed')} passed, ${count('failed')} failed`);
  }
}
