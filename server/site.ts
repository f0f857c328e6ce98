/** The parts of the server that its routes work with. */
import { Accounts } from './accounts';
import { type Database, openDatabase } from './database';
import { GraphFiles } from './graph-files';
import { Graphs } from './graphs';
import { createMailer, type SendMail } from './mail';
import { MailLinks } from './mail-links';
import type { Context } from './requests';
import { Sessions } from './sessions';

export interface SiteOptions {
  /** The folder that holds everything the server keeps. */
  data: string;
  /** The address of the site as visitors see it, without a slash at the end. */
  getAddress(): string;
  /** The build of the page, so that browsers load its scripts anew after each change. */
  commit: string;
  /** See `hashPassword`. */
  passwordCost?: number;
  send?: SendMail;
}

export interface Site {
  data: string;
  database: Database;
  accounts: Accounts;
  sessions: Sessions;
  links: MailLinks;
  files: GraphFiles;
  graphs: Graphs;
  send: SendMail;
  passwordCost: number;
  getAddress(): string;
  commit: string;
  /** Also keeps an account that was waiting for its end. */
  signIn(context: Context, userId: string): void;
  /** Drops what has had its time: run it now and then. */
  cleanUp(): void;
}

export function createSite(options: SiteOptions): Site {
  const { data, getAddress, commit, passwordCost = 17, send = createMailer(data) } = options;
  const database = openDatabase(data);
  const accounts = new Accounts(database);
  const sessions = new Sessions(database, getAddress);
  const links = new MailLinks(database);
  const files = new GraphFiles(data);
  const graphs = new Graphs(database, files);
  return {
    data,
    database,
    accounts,
    sessions,
    links,
    files,
    graphs,
    send,
    passwordCost,
    getAddress,
    commit,
    signIn(context, userId) {
      accounts.keep(userId);
      sessions.start(context, userId);
    },
    cleanUp() {
      sessions.dropEnded();
      links.dropEnded();
      graphs.dropReplacedDrafts();
      for (const userId of accounts.findDueErasures()) {
        graphs.eraseAll(userId);
        accounts.erase(userId);
      }
    },
  };
}
