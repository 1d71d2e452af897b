import { AppRegistry as WebAppRegistry } from 'react-native-web';

type Task = (data: unknown) => Promise<void>;

const tasks = new Map<string, () => Task>();

/** Runs a background task that the app has registered. Such tasks work even without a UI. */
export const runHeadlessTask = async (name: string, data: unknown) => tasks.get(name)?.()(data);

export const AppRegistry: typeof WebAppRegistry = Object.assign(Object.create(WebAppRegistry), {
  registerHeadlessTask: (name: string, provider: () => Task) => void tasks.set(name, provider),
});
