type Data = Record<string, unknown>;

interface HostPage {
  store: { page: { data: Data }; splash: Data };
}

/** What a page that embeds the app hands to it, if any does. */
export const getHostPage = () => (globalThis as { TQAPP?: HostPage }).TQAPP;
