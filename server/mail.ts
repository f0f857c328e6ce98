/** Sends mail, or without a mail server puts each message into a file of the data folder. */
import { randomBytes } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { createTransport } from 'nodemailer';
import { server as settings } from '#settings';

export interface Mail {
  to: string;
  replyTo?: string;
  subject: string;
  text: string;
  attachment?: { name: string; text: string };
}

export type SendMail = (mail: Mail) => Promise<void>;

export function createMailer(dataFolder: string): SendMail {
  if (!settings.mailServer) return (mail) => writeToFile(join(dataFolder, 'mail'), mail);
  const transport = createTransport(settings.mailServer);
  return async ({ to, replyTo, subject, text, attachment }) => {
    await transport.sendMail({
      from: settings.mailSender,
      to: { name: '', address: to },
      replyTo: replyTo ? { name: '', address: replyTo } : undefined,
      subject,
      text,
      attachments: attachment && [{ filename: attachment.name, content: attachment.text }],
    });
  };
}

/** As plain text, so that links can be copied. The console names the file, not its secrets. */
async function writeToFile(folder: string, mail: Mail): Promise<void> {
  const { to, replyTo, subject, text, attachment } = mail;
  mkdirSync(folder, { recursive: true });
  const time = new Date().toISOString().replace(/[:.]/g, '-');
  const file = join(folder, `${time}-${randomBytes(3).toString('hex')}.txt`);
  const head = [`To: ${to}`, replyTo && `Reply-To: ${replyTo}`, `Subject: ${subject}`];
  const parts = [head.filter(Boolean).join('\n'), text];
  if (attachment) parts.push(`--- ${attachment.name} ---\n${attachment.text}`);
  writeFileSync(file, `${parts.join('\n\n')}\n`, { mode: 0o600 });
  console.log(`Mail: ${file}`);
}
