/** The server reads files of its project. A service may start it anywhere. */
import { existsSync } from 'node:fs';
import { join } from 'node:path';

if (!existsSync('server/messages')) process.chdir(join(import.meta.dirname, '../..'));
