/*
 * Checks how the engine's module behaves without a score: operations that have nothing to do
 * resolve, but an export fails.
 */
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { RznModule } from './module';
import { RazonaView } from './RazonaView';

// Stops once before a view exists and twice after a failed load. The status of -1 shows that
// loading the missing file has ended.
test('stop() resolves even if no score is loaded', async () => {
  await RznModule.stop();
  const onLoaded = vi.fn();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  render(<RazonaView source={{ uri: '/device/tmp/missing.vlpz' }} onLoaded={onLoaded} />);
  await expect.poll(() => onLoaded.mock.calls).toEqual([[{ nativeEvent: { status: -1 } }]]);
  await RznModule.stop();
  await RznModule.stop();
});

test('without a score, exportPdf rejects, but other operations such as setNoteSize resolve', async () => {
  await expect(RznModule.exportPdf('/device/tmp/score.pdf')).rejects.toThrow();
  await Promise.all([
    RznModule.setNoteSize(12),
    RznModule.hideZeqMistakes(),
    RznModule.smartScrollStart('', false),
    RznModule.tryLoadingAdditionalFonts(),
  ]);
});
