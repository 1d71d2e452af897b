import type { HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { createMiddleware } from 'hono/factory';
import { queryRows, countRows, type Query } from '../database/database';
import type { User } from '../database/schema';
import { forbidden, ErrorResponse } from './errorResponses';
import { getClientOrigin } from './origins';
import { Params } from './params';

export type Env = {
  /** Missing if a test calls the service without a socket. */
  Bindings: Partial<HttpBindings>;
  Variables: {
    query: URLSearchParams;
    form: URLSearchParams;
    /** Fields of the request: the form of a POST or PUT, otherwise the query. */
    params: Params;
    clientId: string;
    /** Whether others can reach the service, which locks the sample accounts. */
    isShared: boolean;
    /** Origin of the app if it's published on another site, otherwise empty. */
    appOrigin: string;
    /** Set for changes with an `Idempotency-Key`. `createdId` is the id of what an earlier request with it created. */
    idempotencyKey: { id: string; secret: Buffer; createdId?: number | null } | undefined;
    /** The signed-in user; undefined for guests. */
    user: User | undefined;
    /** Origin at which the client has reached the service. URLs in replies start with it. */
    origin: string;
  };
};
export type Call = Context<Env>;
/** The user and the origin of a request. Replies depend on both. */
export type Viewer = Pick<Env['Variables'], 'user' | 'origin'>;

export const createRouter = () => new Hono<Env>();

const tooBig = () => new ErrorResponse(413, 'The request is too large');

export const limitBodySize = bodyLimit({
  maxSize: 2 ** 20,
  onError(c) {
    // Otherwise, the rest of the body would be read as the next request.
    c.header('Connection', 'close');
    throw tooBig();
  },
});

/** Maximum number of fields in a form. Lists can have a field per entry, but 100,000 would block all other requests. */
const MAX_FIELDS = 10_000;
/** Maximum number of spaces in a form, sent as "+". A megabyte of them would block all other requests, too. */
const MAX_SPACES = 50_000;

const exceedsLimit = (text: string, character: string, limit: number) =>
  text.split(character, limit + 1).length > limit;

function readForm(body: string): URLSearchParams {
  if (/^\s*[[{]/.test(body)) return new URLSearchParams(); // some bodies are JSON, whatever their header says
  if (exceedsLimit(body, '&', MAX_FIELDS) || exceedsLimit(body, '+', MAX_SPACES)) throw tooBig();
  return new URLSearchParams(body);
}

export const readRequest = createMiddleware<Env>(async (c, next) => {
  const url = new URL(c.req.url);
  const { searchParams: query } = url;
  const hasForm = ['POST', 'PUT'].includes(c.req.method);
  const form = readForm(hasForm ? await c.req.text() : '');
  c.set('origin', getClientOrigin(url));
  c.set('query', query);
  c.set('form', form);
  c.set('params', new Params(hasForm ? form : query));
  c.set('clientId', c.req.header('X-VL-CLIENT-ID') ?? '');
  await next();
});

/** Returns the user's id for queries, or 0 for guests. No user has the id 0, so these queries find nothing. */
export const getCurrentUserId = ({ user }: Viewer): number => user?.id ?? 0;

export function requireUser(c: Call): User {
  if (!c.var.user) throw forbidden('Sign in first');
  return c.var.user;
}

/** Returns the requested page, which is empty beyond the end. The app's `defaultPageSize` must match the one here. */
export function paginate<T>(c: Call, list: T[] | Query<T>, defaultPageSize = 20, maxPageSize = 100) {
  const { params } = c.var;
  const pageSize = params.integer('per-page', 1, maxPageSize) ?? defaultPageSize;
  const currentPage = params.integer('page', 1) ?? 1;
  const totalCount = Array.isArray(list) ? list.length : countRows(list);
  const pageCount = Math.max(1, Math.ceil(totalCount / pageSize));
  const start = (currentPage - 1) * pageSize;
  c.header('X-Pagination-Current-Page', String(currentPage));
  c.header('X-Pagination-Page-Count', String(pageCount));
  c.header('X-Pagination-Total-Count', String(totalCount));
  return {
    items: Array.isArray(list) ? list.slice(start, start + pageSize) : queryRows(list.limit(pageSize).offset(start)),
    _meta: { currentPage, pageCount, perPage: pageSize, totalCount },
  };
}
