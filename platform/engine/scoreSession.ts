/** Connects a view to the engine: loads scores and applies the app's settings to drawing and sound. */

import { pauseOtherSounds, startAudioSession } from '../device/audioSession';
import { fileSystem } from '../storage/fileSystem';
import { BarRegion, type Region } from './drawing/barRegion';
import { listenToGestures } from './drawing/gestures';
import { getMaxNoteSize, type Layout, NOTE_SIZE_RANGE, ScrollMode } from './drawing/layout';
import { Layouts } from './drawing/layouts';
import { ScoreView } from './drawing/scoreView';
import { getTransposedKeys } from './drawing/transposition';
import { engine } from './engine';
import { writeScorePdf } from './export/scorePdf';
import { Practice } from './practice/practice';
import { MAX_SCORE_SIZE } from './score/scoreFile';
import type { ScoreInfo } from './score/scoreInfo';
import { findLastUpTo } from './sorted';
import { NoSoundError } from './sound/noSound';
import { unpackNotes } from './sound/packedNotes';
import { PlaybackStatus, type Player } from './sound/player';
import { getOutputLatency } from './sound/sound';
import { quarterToSec, secToQuarter, findLoopBars, getPassageTimes, type Timeline } from './sound/timeline';
import type { ScoreMeta, ScoreSource, EmitViewEvent, ViewSettings } from './viewEvents';

const MARGINS = { top: 16, right: 20, bottom: 16, left: 20 };
/** Number of bars in a loop when it's switched on. */
const LOOP_BARS = 4;
/**
 * Interval in ms at which the cursor follows the music. A timer takes less power than animation frames, because the
 * cursor only moves from note to note.
 */
const FOLLOW_INTERVAL = 25;
/** Delay in ms between the last change of the view's size and the new layout. */
const RESIZE_DELAY = 150;

export class ScoreSession {
  /** The session of the newest view. Creating another session closes it. */
  static current?: ScoreSession;
  /** The loop of each score, by URI, until the user switches it off. */
  private static readonly loops = new Map<string, Region>();

  score?: { info: ScoreInfo; timeline: Timeline };
  readonly practice: Practice;
  private readonly view: ScoreView;
  /** Each load creates new layouts. Slow operations compare them to find out whether their score is still open. */
  private layouts?: Layouts;
  private readonly loopRegion: BarRegion;
  private readonly cleanUps: (() => void)[];

  private source?: ScoreSource;
  private props: ViewSettings = {};
  private noteSize = NOTE_SIZE_RANGE.default;
  private transpose = 0;
  private shouldPlay = false;
  /**
   * Time in seconds until a note is heard, a few tenths with wireless headphones. This is the browser's highest estimate
   * since playback started: the estimate varies, which would move the cursor back.
   */
  private latency = 0;
  private loadPromise = Promise.resolve();
  /** Incremented to cancel a call of `play` that is still waiting. */
  private playId = 0;
  /** The last move of the view. The next one waits for it: a long score must draw a page to find out where it ends. */
  private lastMove = Promise.resolve();
  /** Ids of the PDF exports in progress, so that none is started twice. */
  private readonly pendingExports = new Set<string>();

  constructor(
    host: HTMLElement,
    readonly emit: EmitViewEvent,
  ) {
    ScoreSession.current?.close();
    ScoreSession.current = this;
    // A page turn can end after the score has closed. The app must keep the last page in view then.
    this.view = new ScoreView(host, engine.notation, (page) => this.score && emit('onChangePage', page));
    this.loopRegion = new BarRegion(this.view, (region) => {
      this.loopOver(region);
      emit('onLoopRegionChanged', {});
    });
    this.practice = new Practice(this.view, emit);
    this.view.onDraw = () => {
      this.loopRegion.draw();
      this.practice.draw();
    };
    this.cleanUps = [
      this.handleGestures(),
      this.observeSize(),
      engine.positionListeners.add(() => this.followMusic()),
      engine.statusListeners.add((status) => {
        if (status !== PlaybackStatus.playing) return;
        this.latency = 0;
        this.followPlayback();
      }),
    ];
  }

  /** Registers a cleanup function that runs when this session closes. */
  onClose(cleanUp: () => void) {
    this.cleanUps.push(cleanUp);
  }

  close() {
    this.layouts?.close();
    this.layouts = undefined;
    this.view.clear();
    if (ScoreSession.current === this) {
      this.player?.pause();
      ScoreSession.current = undefined;
    }
    this.cleanUps.splice(0).forEach((cleanUp) => cleanUp());
    this.score = undefined;
  }

  /** Sends `onLoaded` once a first page is visible and the score can be played. The other pages may follow later. */
  async load(source: ScoreSource): Promise<void> {
    const { firstBarIndex, playbackSecond = 0 } = source.configuration ?? {};
    // Keep the position if the same score is loaded again, for example to practice another part.
    const isReload = source.uri === this.source?.uri;
    const position = isReload ? (this.player?.getPosition() ?? 0) : playbackSecond;
    const barIndex = isReload
      ? position && findLastUpTo(this.score?.timeline.bars ?? [], 'sec', position)?.index
      : firstBarIndex;
    this.source = source;
    if (source.configuration?.loadScoreToZeq) this.onClose(startAudioSession('play-and-record'));
    this.transpose = 0;
    this.noteSize = source.configuration?.noteSize ?? NOTE_SIZE_RANGE.default;
    this.unload(barIndex);
    const layouts = (this.layouts = new Layouts(
      this.view,
      engine.notation,
      () => this.getLayout(),
      () => {
        this.view.reportPageChange();
        this.showPosition(false);
      },
    ));
    try {
      await (this.loadPromise = this.open(source.uri, position, layouts));
      // If the notation worker has crashed, the second attempt starts a new one.
      await layouts.settle().catch(layouts.settle);
      if (isReload && position && layouts === this.layouts) this.showPosition();
    } catch (error) {
      if (layouts !== this.layouts) return;
      console.warn('The score could not be opened.', error);
      this.unload();
      this.emit('onLoaded', { status: -1 });
    }
  }

  /** Removes the current score. The next one opens at `barIndex`. */
  private unload(barIndex = 0) {
    this.score = undefined;
    this.player?.unload();
    this.layouts?.close();
    this.view.clear(barIndex);
    this.loopRegion.show();
  }

  private async open(uri: string, position: number, layouts: Layouts) {
    const file = await fileSystem.open(uri);
    if (file.size > MAX_SCORE_SIZE) throw new Error('the score is too large');
    const bytes = new Uint8Array(await file.arrayBuffer());
    await this.sizeReady;
    if (layouts !== this.layouts) return;
    const info = await layouts.open(bytes);
    if (!info || layouts !== this.layouts) return;
    const [packedTimeline, sound] = await Promise.all([engine.notation('timeline'), engine.startSound()]);
    if (layouts !== this.layouts) return;
    const timeline = unpackNotes(packedTimeline);
    sound?.player.load(timeline, info);
    if (position) sound?.player.seek(position);
    this.score = { info, timeline };
    if (position) this.showPosition(false);
    this.practice.load(timeline);
    this.emit('onLoaded', { status: 0, meta: this.createMeta(info, timeline) });
    this.view.reportPage();
    this.reportNoteSize();
    this.shouldPlay = false;
    const loop = ScoreSession.loops.get(uri);
    // A loop that is already on keeps its bars, even if practice mode or another score was open in between.
    if (this.props.isEnabledLoop && loop) this.loopOver(loop);
    this.applyProps(this.props);
  }

  /** Applies the view's props. Unchanged ones cost nothing, so it can be called after every render. */
  applyProps(props: ViewSettings) {
    this.props = props;
    this.view.setCoveredHeight(props.coveredHeight ?? 0);
    if (!this.score) return;
    this.updateLayout();
    this.view.cursor.setEnabled(props.showCursor ?? true);
    if (this.player) this.applySoundSettings(this.player, this.getSettings());
    this.practice.applyProps(props);
    if (props.play) this.setPlaying(props.play.status);
  }

  async setNoteSize(size: number): Promise<void> {
    if (!this.score) return;
    this.noteSize = this.clampNoteSize(size);
    // Report the new size right away, not after the layout, so that a second quick change builds on it.
    this.reportNoteSize();
    await this.layouts?.settle();
  }

  /** `semitones` counts from the original key. */
  async setTranspose(semitones: number): Promise<void> {
    this.transpose = semitones;
    this.player?.setTranspose(semitones);
    if (this.score) await this.layouts?.settle();
  }

  /** Moves playback to the note or rest nearest to a point of the view. */
  async setCursorPosition(x: number, y: number) {
    await this.waitForPage();
    const quarter = this.view.getQuarterAt(x, y);
    if (quarter !== undefined && this.score) this.player?.seek(quarterToSec(this.score.timeline.tempos, quarter));
  }

  /** Changes the playback position at once. The view follows as soon as it can. */
  seek(sec: number) {
    this.player?.seek(sec);
    this.returnToMusic();
  }

  turnPages(step: number): Promise<void> {
    return this.moveView(() => this.view.turn(step));
  }

  /** Shows the playback position after earlier moves of the view, unless the view moves again before that. */
  private returnToMusic() {
    const move = this.moveView(() => move === this.lastMove && this.showPosition());
  }

  /** Moves the view after earlier moves, once its page is ready. Does nothing if the score has closed by then. */
  private moveView(callback: () => unknown): Promise<void> {
    const { layouts } = this;
    const move = async () => {
      if (layouts === this.layouts && (await this.waitForPage())) await callback();
    };
    return (this.lastMove = this.lastMove.then(move, move));
  }

  async play() {
    if (this.player?.isActive) return this.showPosition();
    const playId = ++this.playId;
    const isWaiting = () => playId === this.playId && ScoreSession.current === this;
    // If another sound starts while this call waits, cancel the call, because the other sound was requested later.
    pauseOtherSounds({
      pause: () => {
        if (!isWaiting()) return;
        this.playId++;
        engine.statusListeners.emit(PlaybackStatus.paused);
      },
    });
    await this.waitForPage();
    const readyPromise = engine.sound?.waitUntilReady() ?? Promise.reject(new NoSoundError('files'));
    const failure = await readyPromise.catch((error: NoSoundError) => error);
    if (!isWaiting()) return;
    this.playId++; // no longer waiting: the player pauses other sounds itself
    if (failure) {
      engine.statusListeners.emit(PlaybackStatus.stopped);
      return this.emit('onSoundMissing', { missing: failure.missing });
    }
    this.player?.play();
    this.returnToMusic();
  }

  /** Pauses playback, or cancels a call of `play` that is still waiting. */
  pause() {
    this.playId++;
    this.player?.pause();
  }

  /** Like `pause`, but also goes back to the start. */
  stop() {
    this.playId++;
    this.player?.stop();
  }

  /**
   * Starts a PDF export once the score has loaded. Resolves to false if there is no score. `onExportPdf` reports
   * success or failure. Until then, requesting the same export again has no effect.
   */
  async exportPdf(path: string): Promise<boolean> {
    if (!(await this.waitForPage())) return false;
    const plainPath = path.replace(/^file:\/\//, '');
    const layout = this.getLayout();
    const exportId = JSON.stringify([this.source?.uri, plainPath, layout.transpose, layout.visibleParts]);
    if (this.pendingExports.has(exportId)) return true;
    this.pendingExports.add(exportId);
    const finishExport = (success: boolean) => {
      this.pendingExports.delete(exportId);
      this.emit('onExportPdf', { success, path: plainPath });
    };
    writeScorePdf(engine.notation, layout, plainPath).then(
      () => finishExport(true),
      (error) => {
        console.warn('The score could not be exported.', error);
        finishExport(false);
      },
    );
    return true;
  }

  /** Indexes of the visible parts. If it's empty, all parts are visible. */
  get visibleParts(): number[] {
    return this.getSettings().visibleParts ?? [];
  }

  private get player(): Player | undefined {
    return engine.sound?.player;
  }

  /** Returns the settings that the score was loaded with, overridden by the view's props. */
  private getSettings(): ViewSettings {
    const definedProps = Object.entries(this.props).filter(([, value]) => value !== undefined);
    return { ...this.source?.configuration, ...Object.fromEntries(definedProps) };
  }

  private getLayout(): Layout {
    const { fitMode = 0, scrollMode = ScrollMode.page, margins, visibleParts = [] } = this.getSettings();
    return {
      ...this.view.getSize(),
      noteSize: this.clampNoteSize(this.noteSize),
      transpose: this.transpose,
      fitMode,
      scrollMode,
      visibleParts,
      margins: { ...MARGINS, ...margins },
    };
  }

  private clampNoteSize(size: number): number {
    return Math.max(NOTE_SIZE_RANGE.min, Math.min(getMaxNoteSize(this.view.getSize().width), size));
  }

  private reportNoteSize() {
    this.emit('onNoteSizeChanged', { noteSize: this.getLayout().noteSize });
  }

  /**
   * Waits until the page in view can be used. Resolves to false if there is no score or if it was replaced meanwhile.
   * Errors are ignored here, because the load or the layout reports them.
   */
  async waitForPage(): Promise<boolean> {
    const { layouts } = this;
    await this.loadPromise.then(layouts?.waitUntilReady).catch(() => {});
    return layouts === this.layouts && !!this.score;
  }

  /** Updates the layout if necessary. Logs errors, because no caller waits for the result. */
  private updateLayout() {
    if (this.score) this.layouts?.settle().catch((error) => console.warn('The score could not be drawn anew.', error));
  }

  private applySoundSettings(player: Player, settings: ViewSettings) {
    const {
      isCountIn,
      countdownFactor = 1,
      isEnabledMetronomeFile,
      metronomeVolume = 1,
      isEnabledLoop = false,
    } = settings;
    player.setSpeed(settings.playbackSpeed ?? 1);
    player.setPlayable(settings.playableParts);
    player.countInBars = isCountIn ? countdownFactor : 0;
    player.setMetronome(isEnabledMetronomeFile ? metronomeVolume : 0);
    if (isEnabledLoop !== this.loopRegion.isShown) this.switchLoop(isEnabledLoop);
    const { soundFont } = settings;
    engine.sound?.useSoundFont(soundFont?.enabled ? soundFont.uri : undefined).catch((error) => {
      console.warn('The soundfont could not be read.', error);
      this.emit('onSoundFontLoadFailed', {});
    });
  }

  private setPlaying(shouldPlay: boolean) {
    if (shouldPlay === this.shouldPlay) return;
    this.shouldPlay = shouldPlay;
    if (shouldPlay) void this.play();
    else this.pause();
  }

  private switchLoop(isOn: boolean) {
    const position = this.player?.getPosition() ?? 0;
    this.loopOver(isOn && this.score ? findLoopBars(this.score.timeline, position, LOOP_BARS) : undefined);
  }

  private loopOver(region?: Region) {
    if (this.source && region) ScoreSession.loops.set(this.source.uri, region);
    else if (this.source) ScoreSession.loops.delete(this.source.uri);
    this.loopRegion.show(region);
    this.player?.setLoop(region && this.score && getPassageTimes(this.score.timeline, region));
  }

  showPosition(shouldFollow = true) {
    const { quarter } = this;
    if (quarter !== undefined) this.view.placeCursor(quarter, shouldFollow);
  }

  /** The position that is heard, in quarters. */
  private get quarter(): number | undefined {
    const position = this.player?.getPosition(this.latency) ?? 0;
    return this.score && secToQuarter(this.score.timeline.tempos, position);
  }

  private followMusic() {
    const { quarter } = this;
    if (quarter !== undefined) this.view.follow(quarter);
  }

  private readonly followPlayback = () => {
    if (!this.score || !this.player?.isActive) return;
    this.latency = Math.max(this.latency, engine.sound ? getOutputLatency(engine.sound.context) : 0);
    this.followMusic();
    setTimeout(this.followPlayback, FOLLOW_INTERVAL);
  };

  /** Resolves `sizeReady` once the view has a width and a height, which a layout needs. */
  private setSizeReady = () => {};
  private readonly sizeReady = new Promise<void>((resolve) => (this.setSizeReady = resolve));

  private observeSize(): () => void {
    let resizeTimer: ReturnType<typeof setTimeout>;
    const observer = new ResizeObserver(() => {
      const { width, height } = this.view.getSize();
      if (!width || !height) return;
      this.setSizeReady();
      clearTimeout(resizeTimer);
      resizeTimer = setTimeout(() => {
        this.updateLayout();
        this.view.drawNearbyPages();
      }, RESIZE_DELAY);
    });
    observer.observe(this.view.host);
    return () => {
      observer.disconnect();
      clearTimeout(resizeTimer);
    };
  }

  private handleGestures(): () => void {
    const { emit, view } = this;
    let zoomFactor = 1;
    return listenToGestures(view.host, {
      onTouchStart: ({ x, y }) => emit('onTouchStart', { locationX: x, locationY: y }),
      onTouchEnd: ({ x, y }) => emit('onTouchEnd', { locationX: x, locationY: y }),
      onTap: (point) => emit('onGestureSingleTap', { ...point, ...view.getSize() }),
      onLongPress: (point) => emit('onGestureLongTap', point),
      onSwipe: (direction) => {
        if (this.layouts?.shown?.scrollMode === ScrollMode.page)
          emit(direction === 'left' ? 'onSwipeLeft' : 'onSwipeRight', {});
      },
      onPinchStart: () => emit('onZoomStart', {}),
      onPinch: (newFactor) => view.zoom((zoomFactor = newFactor)),
      onPinchEnd: () => {
        emit('onZoomEnd', {});
        const { noteSize } = this.getLayout();
        const newNoteSize = this.clampNoteSize(Math.round(noteSize * zoomFactor));
        zoomFactor = 1;
        if (newNoteSize === noteSize) view.zoom(1);
        else void this.setNoteSize(newNoteSize);
      },
    });
  }

  private createMeta(info: ScoreInfo, { duration }: Timeline): ScoreMeta {
    const { title, subtitle, composer, arranger, key, parts } = info;
    return {
      title,
      subtitle,
      composer,
      arranger,
      key,
      transposedKeys: getTransposedKeys(info),
      duration,
      name: composer || title,
      fileName: this.source?.uri.split('/').at(-1) ?? '',
      parts: parts.map(({ partName, volume }) => ({ partName, volume })),
      partsCount: parts.length,
      totalPages: this.view.pageNumber.total,
      noteSize: this.getLayout().noteSize,
      minNoteSize: NOTE_SIZE_RANGE.min,
      maxNoteSize: getMaxNoteSize(this.view.getSize().width),
    };
  }
}
