/** The desktop page. Its boot script waits for `startUp` and then tells the test bridge. */
import 'virtual:icons.css';
import '#styles/main.css';
import './calculator_desktop.css';
import { startUp } from '#main/calc_desktop';
import { noConflict } from '#main/noconflict';
import { monitor } from '#touchtracking';

export * as TestBridge from '#testbridge';

monitor(document.body);
noConflict();

export { startUp };
