/** Links that are sent by mail: each works once, for one purpose and for some hours. */
import type { Database } from './database';
import { Refusal } from './refusal';
import { createToken, hashToken } from './secrets';

export type Purpose = 'new-password' | 'delete-account' | 'change-email' | 'confirm-email';

const hours: Record<Purpose, number> = {
  'new-password': 2,
  'delete-account': 24,
  'change-email': 2,
  'confirm-email': 7 * 24,
};

export class MailLinks {
  constructor(private _database: Database) {}

  /** A newer link ends the older ones for the same purpose. */
  create(purpose: Purpose, userId: string): string {
    const token = createToken();
    const endTime = Date.now() + hours[purpose] * 60 * 60 * 1000;
    this._database
      .prepare('DELETE FROM mailLinks WHERE userId = ? AND purpose = ?')
      .run(userId, purpose);
    this._database
      .prepare('INSERT INTO mailLinks (tokenHash, purpose, userId, endTime) VALUES (?, ?, ?, ?)')
      .run(hashToken(token), purpose, userId, endTime);
    return token;
  }

  /** Whose link it is, if it is still good. */
  find(purpose: Purpose, token: string): string | undefined {
    return this._database
      .prepare('SELECT userId FROM mailLinks WHERE tokenHash = ? AND purpose = ? AND endTime > ?')
      .pluck()
      .get(hashToken(token), purpose, Date.now()) as string | undefined;
  }

  /** Whose link it is. The link stays good. */
  check(purpose: Purpose, token: string): string {
    const userId = this.find(purpose, token);
    if (!userId) throw new Refusal(400, 'link-ended');
    return userId;
  }

  /** Whose link it was. */
  use(purpose: Purpose, token: string): string {
    const userId = this.check(purpose, token);
    this._database.prepare('DELETE FROM mailLinks WHERE tokenHash = ?').run(hashToken(token));
    return userId;
  }

  dropEnded(): void {
    this._database.prepare('DELETE FROM mailLinks WHERE endTime <= ?').run(Date.now());
  }
}
