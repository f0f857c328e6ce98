/** The desktop page. Its boot script waits for `startUp` and then tells the test bridge. */
import 'virtual:icons.css';
import '#styles/main.css';
import './calculator_desktop.css';

export const startUp = Promise.resolve({});
export const TestBridge = { ready() {} };
