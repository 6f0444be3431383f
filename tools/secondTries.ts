import type { Reporter, TestModule } from 'vitest/node';

/** Names each test that passed only at its second try: the next one who runs it should know. */
export default class SecondTries implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]): void {
    const tests = modules.flatMap(({ children }) => [...children.allTests()]);
    const late = tests.filter((test) => test.ok() && test.diagnostic()?.retryCount);
    if (!late.length) return;
    console.log('Passed only at the second try:');
    for (const test of late) console.log(`  ${test.module.relativeModuleId} > ${test.fullName}`);
  }
}
