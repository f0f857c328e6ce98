export default class ClosingLine {
  onTestRunEnd(testModules) {
    const tests = testModules.flatMap((module) => [...module.children.allTests()]);
    const count = (state) => tests.filter((test) => test.result().state === state).length;
    console.log(`${count('passed')} passed, ${count('failed')} failed`);
  }
}
