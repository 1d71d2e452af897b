/**
 * Returns true if a response is a web page, not the requested file. Some hosts send their start page for a missing
 * file, and some proxies a page of their own for a file that they block, both with status 200.
 */
export const isWebPage = ({ headers }: Response) => !!headers.get('Content-Type')?.includes('html');
