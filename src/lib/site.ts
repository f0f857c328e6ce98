/**
 * Addresses of the site that runs the calculator. Whoever runs it puts in their own here; nothing
 * else in the code names a host.
 */
const domain = 'lumaro.example';

export const site = {
  domain,
  /** Hosts of the site whose links never get the interface language added. */
  serviceHosts: [`help.${domain}`, `status.${domain}`, `blog.${domain}`],
  /** The host that shows features before their release. */
  previewHost: `preview.${domain}`,
  previewFeedbackUrl: `mailto:accessibility@${domain}`,
  crashReportKey: '',
  /** Where crash reports are posted as JSON; without an address nothing is sent. */
  crashReportUrl: '',
};

/** The user guide in a language that has one. */
export function userGuide(language: string): string {
  return `https://help.${domain}/${language}/user-guide`;
}
