/** The parts of the server that its routes work with. */
import { statfsSync } from 'node:fs';
import { Accounts, type Person } from './accounts';
import { closeDatabase, createCopier, type Database, openDatabase } from './database';
import { GraphFiles } from './graph-files';
import { Graphs } from './graphs';
import { Logins } from './logins';
import { createMailer, type SendMail } from './mail';
import { MailLinks } from './mail-links';
import type { Context } from './requests';
import { Sessions } from './sessions';

export interface SiteOptions {
  /** The folder that holds everything the server keeps. */
  data: string;
  /** The address of the site as visitors see it, without a slash at the end. */
  getAddress(): string;
  /** The name of the build, which changes with the page's scripts and styles. */
  getCommit(): string;
  /** Of passwords, see `hashPassword`. */
  passwordCost?: number;
  send?: SendMail;
  /** Whether the disk takes graphs of visitors too. */
  hasRoom?(): boolean;
}

export interface Site {
  data: string;
  database: Database;
  accounts: Accounts;
  sessions: Sessions;
  logins: Logins;
  links: MailLinks;
  files: GraphFiles;
  graphs: Graphs;
  send: SendMail;
  getAddress(): string;
  getCommit(): string;
  hasRoom(): boolean;
  /** Also keeps an account that was waiting for its end. */
  signIn(context: Context, userId: string): void;
  /** Whether the account may have been made by somebody else than who has its address. */
  isDoubtful(context: Context, userId: string): boolean;
  /** For somebody who has proved that the address of the account is theirs. Runs in a transaction. */
  welcomeOwner(context: Context, userId: string, person: Person): void;
  /** Drops what has had its time: run it now and then. What fails is tried again the next time. */
  cleanUp(): Promise<void>;
  /** Keeps a whole copy of the database beside it: run it now and then. */
  copyDatabase(): Promise<void>;
  /** The last thing before the server ends. */
  close(): void;
}

const SPARE_BYTES = 1e9;

export function createSite(options: SiteOptions): Site {
  const { data, getAddress, getCommit, passwordCost = 17, send = createMailer(data) } = options;
  const database = openDatabase(data);
  const accounts = new Accounts(database);
  const sessions = new Sessions(database, getAddress);
  const links = new MailLinks(database);
  const files = new GraphFiles(data);
  const graphs = new Graphs(database, files);
  const isDoubtful: Site['isDoubtful'] = (context, userId) =>
    !accounts.get(userId).isVerified && sessions.findUserId(context) !== userId;
  return {
    data,
    database,
    accounts,
    sessions,
    logins: new Logins(accounts, sessions, passwordCost),
    links,
    files,
    graphs,
    send,
    getAddress,
    getCommit,
    hasRoom: options.hasRoom ?? (() => hasSpareRoom(data)),
    signIn(context, userId) {
      accounts.keep(userId);
      sessions.start(context, userId);
    },
    isDoubtful,
    welcomeOwner(context, userId, person) {
      if (isDoubtful(context, userId)) {
        // Of what a stranger may have put into it, only the graphs stay.
        const hashes = graphs.findAll(userId);
        accounts.renew(userId, person);
        graphs.putAside(userId, hashes);
      }
      accounts.confirmEmail(userId);
    },
    async cleanUp() {
      await attempt(() => sessions.dropEnded());
      await attempt(() => links.dropEnded());
      await attempt(() => graphs.dropReplacedDrafts());
      await attempt(async () => {
        for (const userId of accounts.findDueErasures()) {
          // Who has logged in meanwhile keeps the account.
          const isDue = accounts.get(userId).erasureTime !== null;
          if (isDue && (await graphs.eraseAll(userId))) accounts.erase(userId);
        }
      });
    },
    copyDatabase: createCopier(database, data),
    close: () => void attempt(() => closeDatabase(database, data)),
  };
}

/** Nobody waits for the clean-up, and a fault of the disk must not end the server. */
async function attempt(step: () => void | Promise<void>): Promise<void> {
  try {
    await step();
  } catch (error) {
    console.error('The clean-up failed:', error);
  }
}

/** A tenth of a small disk, and a gigabyte of a large one, are left to users with an account. */
function hasSpareRoom(folder: string): boolean {
  const { bavail, blocks, bsize } = statfsSync(folder);
  return bavail * bsize > Math.min(SPARE_BYTES, (blocks * bsize) / 10);
}
