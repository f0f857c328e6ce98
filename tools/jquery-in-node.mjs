/**
 * Stands in for jquery in the tests that run in Node: modules that use it load without a page, and
 * only its use fails.
 */
function $() {
  throw new Error('There is no page in Node: call this test *.browser.test.ts.');
}
$.fn = {};
$.Event = class {};
export default $;
