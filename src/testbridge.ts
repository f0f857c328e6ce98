/** What drivers of browser tests find on the page. */

declare global {
  interface Window {
    TestBridge?: { ready(): void };
    consoleOverride?: boolean;
    USING_SELENIUM?: boolean;
  }
}

export function ready(): void {
  window.TestBridge = { ready };
  if (!isDriven()) return;
  window.consoleOverride = true;
  const former = console.log;
  // Drivers read the first argument only.
  console.log = (...args: unknown[]) => former.call(console, args.join(' '), ...args);
}

function isDriven(): boolean {
  try {
    return Boolean(window.parent.USING_SELENIUM);
  } catch {
    // A parent of another origin does not let anyone look.
    return false;
  }
}
