/** The desktop page. Its boot script waits for `startUp` and then tells the test bridge. */
import 'virtual:icons.css';
import '#styles/main.css';
import './calculator_desktop.css';
import { Calculator } from '#api/calculator';

export * as TestBridge from '#testbridge';

export const startUp = Promise.resolve(
  new Calculator(document.getElementById('graph-container')!, { border: false }),
);
