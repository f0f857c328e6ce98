/** Ends a run with the tests that passed only on a further try, and the plain line that CI reads. */
export default class ClosingLine {
  onTestRunEnd(testModules) {
    const tests = testModules.flatMap((module) => [...module.children.allTests()]);
    for (const test of tests.filter((it) => it.diagnostic()?.flaky)) {
      console.log(`passed on try ${test.diagnostic().retryCount + 1}: ${test.fullName}`);
    }
    const count = (state) => tests.filter((test) => test.result().state === state).length;
    console.log(`${count('passed')} passed, ${count('failed')} failed`);
  }
}
