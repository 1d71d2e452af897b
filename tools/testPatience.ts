import { vi } from 'vitest';

/** A busy machine takes its time: what a test waits for is given up after thirty seconds, not after one. */
const timeout = 30_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, { timeout, ...(options as object) });
vi.waitUntil = (check, options) => waitUntil(check, { timeout, ...(options as object) });
