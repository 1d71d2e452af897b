import { vi } from 'vitest';

/** Default timeout in ms of `vi.waitFor` and `vi.waitUntil`. Vitest's own isn't enough on a busy machine. */
const timeout = 30_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, { timeout, ...(options as object) });
vi.waitUntil = (check, options) => waitUntil(check, { timeout, ...(options as object) });
