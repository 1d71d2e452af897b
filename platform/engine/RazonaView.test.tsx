import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { RznModule } from './module';
import { RazonaView } from './RazonaView';

test('stop answers at once: without a view, after a failed load, and twice in a row', async () => {
  await RznModule.stop();
  const onLoaded = vi.fn();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  render(<RazonaView source={{ uri: '/device/tmp/missing.vlpz' }} onLoaded={onLoaded} />);
  await expect.poll(() => onLoaded.mock.calls).toEqual([[{ nativeEvent: { status: -1 } }]]);
  await RznModule.stop();
  await RznModule.stop();
});

test('what needs a score rejects without one, and the rest resolves', async () => {
  await expect(RznModule.exportPdf('/device/tmp/score.pdf')).rejects.toThrow();
  await Promise.all([
    RznModule.setNoteSize(12),
    RznModule.hideZeqMistakes(),
    RznModule.smartScrollStart('', false),
    RznModule.tryLoadingAdditionalFonts(),
  ]);
});
