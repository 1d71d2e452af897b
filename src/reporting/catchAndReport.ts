import { sendMessage } from './reporters';

/** Resolves to the result of a request. If it fails, reports the error and resolves to `fallback`. */
export async function catchAndReport<Result, Fallback>(
  methodName: string,
  fallback: Fallback,
  sendRequest: () => Promise<Result>,
) {
  try {
    return await sendRequest();
  } catch (error) {
    sendMessage(methodName, error);
    return fallback;
  }
}
