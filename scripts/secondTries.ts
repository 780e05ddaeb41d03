import type { Reporter, TestModule } from 'vitest/node';

/** Names, after all else, the tests that only passed when they were tried again: each waits for somebody to mend it. */
export class SecondTries implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]): void {
    const tests = modules.flatMap(({ children }) => [...children.allTests()]);
    const flaky = tests.filter((test) => test.diagnostic()?.flaky);
    if (flaky.length === 0) return;
    console.log(`\nPassed only when tried again, so mend these next (${flaky.length}):`);
    for (const { module, fullName } of flaky) console.log(`  ${module.relativeModuleId} > ${fullName}`);
    const count = (state: string) => tests.filter((test) => test.result().state === state).length;
    console.log(`\n${count('passed')} passed, ${count('failed')} failed`);
  }
}
