type Data = Record<string, unknown>;

interface HostPage {
  store: { page: { data: Data }; splash: Data };
}

/** Returns the data from a page that embeds the app, or undefined if there is none. */
export const getHostPageData = () => (globalThis as { TQAPP?: HostPage }).TQAPP;
