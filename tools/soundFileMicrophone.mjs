/**
 * @typedef {object} Performance
 * @property {string} [file] URL of the recording. Without it, the microphone is muted.
 * @property {number} countIn Seconds between opening the microphone and the first beat.
 * @property {number[]} [wrongPart] Start and end, in seconds, of a part that is played a semitone too high.
 */

/**
 * Lets the app hear a sound file instead of the microphone, which still opens and closes as usual. Must run in the page
 * before the app starts. Chromium's own option for this doesn't start the file precisely enough to grade the rhythm.
 */
export function replaceMicrophoneWithSoundFile() {
  let sound;
  globalThis.microphone = {
    tracks: [],
    async prepare({ file, ...performance }) {
      const bytes = file && (await (await fetch(file)).arrayBuffer());
      sound = bytes && { ...performance, buffer: await new OfflineAudioContext(1, 1, 44100).decodeAudioData(bytes) };
    },
  };

  AudioContext.prototype.createMediaStreamSource = function (stream) {
    microphone.tracks.push(...stream.getTracks());
    const output = new GainNode(this);
    const { buffer, countIn, wrongPart: [wrongStart, wrongEnd] = [buffer?.duration, buffer?.duration] } = sound || {};
    const play = (start, end, detune) => {
      const source = new AudioBufferSourceNode(this, { buffer, detune });
      source.connect(output);
      source.start(this.currentTime + countIn + start, start);
      source.stop(this.currentTime + countIn + end);
    };
    if (buffer) {
      play(0, wrongStart, 0);
      play(wrongStart, wrongEnd, 100);
      play(wrongEnd, buffer.duration, 0);
    }
    return output;
  };
}
