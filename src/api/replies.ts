import { type PageInfo, usualPerPage } from '@/records/pagedList';
import { statusCodeOk } from './endpoints';

/** What a reply must hold to be of use: these fields, or 'list' when it is one. */
export type Needs<Reply> = Reply extends unknown[] ? 'list' : (keyof Reply & string)[];

const unreadable = (cause: string) => new Error('ApiErrorParseJSON', { cause });

/** The body as the reply that it should be. A status of 200 promises nothing: proxies and outages send `{}` or `null`. */
export function checkReply<Reply>(body: unknown, needs: Needs<Reply>): Reply {
  if (typeof body !== 'object' || body === null) throw unreadable('The reply is empty');
  if (needs === 'list') {
    if (!Array.isArray(body)) throw unreadable('The reply is no list');
  } else {
    const missing = needs.find((field) => (body as Record<string, unknown>)[field] == null);
    if (missing) throw unreadable(`The reply has no "${missing}"`);
  }
  return body as Reply;
}

/** For a write whose reply says nothing but that the service took it. */
export function checkTaken(response: Response | null | undefined) {
  if (!response) throw new Error('Network request failed');
  if (response.status !== statusCodeOk) throw response;
}

/** The reply in a response that the caller holds itself. Throws as the client does: a refusal, or an error. */
export async function readReply<Reply>(response: Response | null | undefined, needs: Needs<Reply>): Promise<Reply> {
  if (!response) throw new Error('Network request failed');
  if (!response.ok) throw response;
  return checkReply(await response.json().catch(() => undefined), needs);
}

/** What a list tells of itself with this page. A service that leaves something out has one page of the usual size. */
export const readPageInfo = (page: number, told: Partial<PageInfo> = {}): PageInfo => ({
  currentPage: page,
  pageCount: told.pageCount || 1,
  perPage: told.perPage || usualPerPage,
  totalCount: told.totalCount ?? 0,
});

/** The same, where a response says so in its headers. */
export function readPageHeaders(page: number, perPage: number, { headers }: Response) {
  const read = (name: string) => parseInt(headers.get(name) ?? '', 10) || undefined;
  return readPageInfo(page, {
    perPage,
    pageCount: read('X-Pagination-Page-Count'),
    totalCount: read('X-Pagination-Total-Count'),
  });
}
