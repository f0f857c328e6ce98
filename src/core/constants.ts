/** The version of the public interface. */
export const CURRENT_API_VERSION = 'v1.6';
