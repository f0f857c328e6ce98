/** All names that the language brings, whatever a kind of calculator offers of them. Read only. */
import builtinconstants from './builtinconstants';
import { BuiltInFunction } from './parsenode/builtinfunction';
import { SymbolFrame } from './symbolframe';

const builtinframe = new SymbolFrame();
for (const [symbol, constant] of builtinconstants) builtinframe.set(symbol, constant);
for (const [symbol, entry] of Object.entries(BuiltInFunction)) builtinframe.set(symbol, entry);
export default builtinframe;
