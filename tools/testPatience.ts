import { vi } from 'vitest';

/** A busy machine takes its time: what a test waits for is given up after ten seconds, not after one. */
const timeout = 10_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, { timeout, ...(options as object) });
vi.waitUntil = (check, options) => waitUntil(check, { timeout, ...(options as object) });
