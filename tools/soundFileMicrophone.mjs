/**
 * @typedef {object} Performance
 * @property {string} [file] The address of what is played; silence without one.
 * @property {number} countIn Seconds from the microphone's opening to the first beat.
 * @property {number[]} [wrong] Between these two seconds it is played a semitone too high.
 */

/**
 * Runs in a page before the app does, and gives it `microphone`. The browser's microphone is opened and closed as ever,
 * but what is heard is a sound file on the audio clock: Chromium's own file starts too loosely for a grade of rhythm.
 */
export function useSoundFileAsMicrophone() {
  let prepared;
  globalThis.microphone = {
    tracks: [],
    async prepare({ file, ...performance }) {
      const bytes = file && (await (await fetch(file)).arrayBuffer());
      prepared = bytes && { ...performance, buffer: await new OfflineAudioContext(1, 1, 44100).decodeAudioData(bytes) };
    },
  };

  AudioContext.prototype.createMediaStreamSource = function (stream) {
    microphone.tracks.push(...stream.getTracks());
    const heard = new GainNode(this);
    const { buffer, countIn, wrong: [from, to] = [buffer?.duration, buffer?.duration] } = prepared || {};
    const play = (start, end, detune) => {
      const source = new AudioBufferSourceNode(this, { buffer, detune });
      source.connect(heard);
      source.start(this.currentTime + countIn + start, start);
      source.stop(this.currentTime + countIn + end);
    };
    if (buffer) {
      play(0, from, 0);
      play(from, to, 100);
      play(to, buffer.duration, 0);
    }
    return heard;
  };
}
