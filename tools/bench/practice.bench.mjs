import { markTipsAsSeen } from '../knownDevice.mjs';
import { replaceMicrophoneWithSoundFile } from '../soundFileMicrophone.mjs';
import { createBenchmarkResult, createLongTaskResult, openPhonePage } from './benchHelpers.mjs';

const takeLength = 60;

/** Marks onboarding and calibration as finished, and replaces the microphone with one that needs no permission. */
function skipPracticeSetup() {
  localStorage.setItem('kv/default-persist/autoGradeOnboarding_screens', '{"completed":true}');
  localStorage.setItem(
    'kv/default-persist/autograde_screens',
    '{"calibrationStatus":"completed","calibrationResult":20}',
  );
  navigator.mediaDevices.getUserMedia = async () => new MediaStream();
}

/** Measures how long it takes to grade a minute of the piano part of "Moonlight Walk". */
export default async function benchPractice(browser, address) {
  const page = await openPhonePage(browser, { width: 844, height: 390 });
  for (const script of [markTipsAsSeen, skipPracticeSetup, replaceMicrophoneWithSoundFile])
    await page.addInitScript(script);
  const getButton = (name) => page.getByRole('button', { name, exact: true });
  const infoResponsePromise = page.waitForResponse('**/score/info*');
  await page.goto(`${address}/?link=vellora://score/1001`);
  await page.evaluate(() => __device.permission('microphone', 'granted'));
  const mp3Url = (await (await infoResponsePromise).json()).urls.mp3;
  await page.evaluate((performance) => microphone.prepare(performance), { file: mp3Url, countIn: (8 * 60) / 92 });
  await getButton('Practice Mode').click();
  await getButton('Record').click();
  await getButton('Stop recording').waitFor();

  const { longestTaskTime, gradingTime } = await page.evaluate(measureTake, takeLength);
  return [
    createLongTaskResult('Longest task while recording', longestTaskTime),
    createBenchmarkResult(`From stopping a take of ${takeLength} s to its grade`, gradingTime, { limit: 1000 }),
  ];
}

/** Runs in the page. Measures the longest task of a take, and the time from stopping it to its grade. */
async function measureTake(seconds) {
  let longestTaskTime = 0;
  const observer = new PerformanceObserver((list) => {
    longestTaskTime = Math.max(longestTaskTime, ...list.getEntries().map(({ duration }) => duration));
  });
  observer.observe({ type: 'longtask' });
  await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
  observer.disconnect();

  const stopTime = performance.now();
  document.querySelector('[aria-label="Stop recording"]').click();
  while (!document.querySelector('[data-testid=practice-grade]')) await new Promise(requestAnimationFrame);
  return { longestTaskTime, gradingTime: performance.now() - stopTime };
}
