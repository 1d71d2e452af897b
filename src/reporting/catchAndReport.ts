import { sendMessage } from './reporters';

/** What a request answers, or `failed` after a report of its failure. */
export async function catchAndReport<Result, Failed>(
  methodName: string,
  failed: Failed,
  request: () => Promise<Result>,
) {
  try {
    return await request();
  } catch (error) {
    sendMessage(methodName, error);
    return failed;
  }
}
