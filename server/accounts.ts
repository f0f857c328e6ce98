/** The records of users. */
import { randomUUID } from 'node:crypto';
import type { UserInfo } from '#main/account_backend';
import type { Database } from './database';
import { Refusal } from './refusal';

export interface User {
  id: string;
  email: string;
  name: string;
  password: string | null;
  isTeacher: number;
  isVerified: number;
  consentTime: number | null;
  erasureTime: number | null;
}

/** What is asked of somebody who signs up. */
export interface Person {
  name: string;
  isTeacher: boolean;
  hasConsented: boolean;
}

export interface NewUser extends Person {
  email: string;
  password?: string;
  isVerified: boolean;
}

/** Which site vouches for the user, and the name that it knows them by. */
export interface OutsideAccount {
  provider: string;
  subject: string;
}

export const contestFields = ['name', 'email', 'url', 'ageGroup', 'country'] as const;
export const MIN_PASSWORD_LENGTH = 8;
const DAYS_UNTIL_ERASURE = 30;
const emailPattern = /^[^\s\p{C}@<>()[\]\\,;:"]+@[^\s\p{C}@<>()[\]\\,;:"]+$/u;

export class Accounts {
  constructor(private _database: Database) {}

  get(id: string): User {
    return this._database.prepare('SELECT * FROM users WHERE id = ?').get(id) as User;
  }

  findByEmail(email: string): User | undefined {
    return this._database.prepare('SELECT * FROM users WHERE email = ?').get(email.trim()) as
      | User
      | undefined;
  }

  create(user: NewUser, id: string = randomUUID()): string {
    this._storeEmail(400, () =>
      this._database
        .prepare(
          `INSERT INTO users (id, email, name, password, isTeacher, isVerified, consentTime)
           VALUES (?, ?, ?, ?, ?, ?, ?)`,
        )
        .run(
          id,
          readEmail(user.email),
          readName(user.name),
          user.password ?? null,
          Number(user.isTeacher),
          Number(user.isVerified),
          user.hasConsented ? Date.now() : null,
        ),
    );
    return id;
  }

  setName(id: string, name: string): void {
    this._set(id, 'name = ?', readName(name));
  }

  setPassword(id: string, password: string): void {
    this._set(id, 'password = ?', password);
  }

  /** The new address counts as unconfirmed. */
  setEmail(id: string, email: string): void {
    this._storeEmail(409, () => this._set(id, 'isVerified = 0, email = ?', readEmail(email)));
  }

  confirmEmail(id: string): void {
    this._set(id, 'isVerified = ?', 1);
  }

  /**
   * Puts a new account in the place of one, with its address. The id stays, too: its maker may be its owner,
   * who has an open page with work for it.
   */
  renew(id: string, person: Person): void {
    const { email } = this.get(id);
    this.erase(id);
    this.create({ ...person, email, isVerified: false }, id);
  }

  consent(id: string): void {
    this._set(id, 'consentTime = ?', Date.now());
  }

  /** Until then, logging in keeps the account. */
  planErasure(id: string): void {
    this._set(id, 'erasureTime = ?', Date.now() + DAYS_UNTIL_ERASURE * 24 * 60 * 60 * 1000);
  }

  keep(id: string): void {
    this._set(id, 'erasureTime = ?', null);
  }

  findDueErasures(): string[] {
    return this._database
      .prepare('SELECT id FROM users WHERE erasureTime <= ?')
      .pluck()
      .all(Date.now()) as string[];
  }

  erase(id: string): void {
    this._database.prepare('DELETE FROM users WHERE id = ?').run(id);
  }

  findByOutsideAccount({ provider, subject }: OutsideAccount): string | undefined {
    return this._database
      .prepare('SELECT userId FROM outsideAccounts WHERE provider = ? AND subject = ?')
      .pluck()
      .get(provider, subject) as string | undefined;
  }

  /** From now on who comes from there gets in, until the address or the password changes. */
  linkOutsideAccount(id: string, { provider, subject }: OutsideAccount): void {
    this._database
      .prepare('INSERT INTO outsideAccounts (provider, subject, userId) VALUES (?, ?, ?)')
      .run(provider, subject, id);
  }

  /** Where the graph is that the user has entered for the contest. */
  getContestAddress(id: string): string | undefined {
    return this._database
      .prepare('SELECT url FROM contestEntries WHERE userId = ?')
      .pluck()
      .get(id) as string | undefined;
  }

  /** The values of `contestFields`. A user has one entry. */
  setContestEntry(id: string, values: string[]): void {
    this._database
      .prepare(
        `INSERT OR REPLACE INTO contestEntries (userId, ${contestFields}) VALUES (?, ?, ?, ?, ?, ?)`,
      )
      .run(id, ...values);
  }

  private _set(id: string, assignment: string, value: string | number | null) {
    this._database.prepare(`UPDATE users SET ${assignment} WHERE id = ?`).run(value, id);
  }

  private _storeEmail(statusIfTaken: 400 | 409, run: () => void) {
    try {
      run();
    } catch (error) {
      const isTaken = (error as { code?: string }).code === 'SQLITE_CONSTRAINT_UNIQUE';
      throw isTaken ? new Refusal(statusIfTaken, 'email-taken') : error;
    }
  }
}

export function describeUser(user: User): UserInfo {
  const { consentTime } = user;
  return {
    userId: user.id,
    name: user.name,
    email: user.email,
    subscriptions: [],
    verificationStatus: user.isVerified ? 'VERIFIED' : 'VERIFYING',
    privacyConsent: consentTime === null ? null : new Date(consentTime).toISOString(),
    isTeacher: Boolean(user.isTeacher),
  };
}

/** One address and nothing else: mail headers are made of it. */
export function readEmail(text: string): string {
  const email = text.trim();
  if (!emailPattern.test(email) || email.length > 254) throw new Refusal(400, 'email-invalid');
  return email;
}

export function readPassword(text: string): string {
  if (text.length < MIN_PASSWORD_LENGTH) throw new Refusal(400, 'password-short');
  return text;
}

export function readName(text: string): string {
  const name = text.trim();
  if (name === '' || name.length > 100) throw new Refusal(400, 'name-invalid');
  return name;
}
