import { sendMessage } from './reporters';

/** Resolves to the result of a request. If it fails, reports the error and resolves to `failed`. */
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
