import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { clamp } from "../../../../base/maths.ts";
import { createStore } from "../../../../base/store.ts";
import type { Chord } from "../../../../commands/keys/chord.ts";
import { Button, Icon, IconButton, notify, useSlice } from "../../../../kit/index.ts";
import { addressOf } from "../../../engine/media/address.ts";
import { firstFrameFrom } from "../../../model/operations/edges.ts";
import { type Placed, placeMedia } from "../../../model/operations/placing.ts";
import { clipEnd } from "../../../model/records/clip.ts";
import { countedRate, type MediaItem } from "../../../model/records/media.ts";
import { formatTimecode } from "../../../model/timecode.ts";
import { landingOf } from "../../commands/reach.ts";
import { type KivoEditor, useKivo, useProject } from "../../editor/context.ts";
import { createDeck, type Deck } from "./deck.ts";
import "./source-monitor.css";

/** Frames of the file; `out` is the first one after the range. */
interface Marks {
  readonly in: number | null;
  readonly out: number | null;
}

/** One file of the project by itself: played, marked, and laid into the film */
export function SourceMonitor({ media }: { readonly media: MediaItem }) {
  const editor = useKivo();
  const filmRate = useProject((project) => project.fps);
  const rate = countedRate(media, filmRate);
  const last = Math.max(0, Math.round(media.duration * rate) - 1);
  const element = useRef<HTMLVideoElement & HTMLAudioElement>(null);
  const room = useRef<HTMLDivElement>(null);
  const [deck, setDeck] = useState<Deck | null>(null);
  const [marks] = useState(() => createStore<Marks>({ in: null, out: null }));
  const [failed, setFailed] = useState(false);

  useLayoutEffect(() => {
    editor.player.pause();
    if (!element.current) return;
    const made = createDeck(element.current, rate, last);
    setDeck(made);
    const watcher = new ResizeObserver(() => {
      // Behind another tab it has no size.
      if (!room.current?.clientWidth) made.pause();
    });
    watcher.observe(room.current!);
    return () => {
      watcher.disconnect();
      made.dispose();
    };
  }, [editor, rate, last]);

  const place = (insert: boolean) => {
    const { in: from, out } = marks.get();
    const range = { inSec: (from ?? 0) / rate, outSec: out === null ? media.duration : out / rate };
    if (media.kind !== "image" && range.outSec <= range.inSec)
      return notify("Set an out point after the in point.");
    layIntoFilm(editor, media, { insert, ...range });
  };

  useEffect(() => {
    if (deck) return editor.claimKeys((chord, event) => pressKey(editor, deck, marks, place, chord, event));
  });

  const common = { ref: element, src: addressOf(media), preload: "auto", onError: () => setFailed(true) };
  return (
    <>
      <div className="kv-source" ref={room}>
        {media.kind === "image" && <img src={addressOf(media)} alt={media.name} />}
        {media.kind === "video" && <video {...common} playsInline />}
        {media.kind === "audio" && (
          <>
            <Icon name="music" size={34} />
            <b>{media.name}</b>
            <audio {...common} />
          </>
        )}
        {failed && (
          <p role="status">This file can't be shown here. It can be laid into the film all the same.</p>
        )}
      </div>
      {deck && <ScrubBar deck={deck} marks={marks} last={last} />}
      <footer className="kv-transport">
        <span>{deck && <SourceTime deck={deck} rate={rate} />}</span>
        <span>{deck && <SourceControls deck={deck} marks={marks} rate={rate} />}</span>
        <span className="place">
          <Button title="Insert at the playhead, pushing clips along (,)" onClick={() => place(true)}>
            Insert <kbd>,</kbd>
          </Button>
          <Button title="Overwrite at the playhead (.)" onClick={() => place(false)}>
            Overwrite <kbd>.</kbd>
          </Button>
        </span>
      </footer>
    </>
  );
}

/** The playhead goes behind what was placed, so that the next one follows it. */
function layIntoFilm(
  editor: KivoEditor,
  media: MediaItem,
  range: { readonly insert: boolean; readonly inSec: number; readonly outSec: number },
): void {
  const frame = landingOf(editor);
  const track = editor.state.get().targetTrack ?? undefined;
  let placed: Placed | undefined;
  editor.change(
    (project) => {
      placed = placeMedia(project, media, track, frame, range);
      return placed.project;
    },
    range.insert ? "Insert" : "Overwrite",
  );
  const clip = placed?.project.clips.find(({ id }) => id === placed!.ids[0]);
  if (!placed || !clip) return;
  editor.selectNew(placed.ids);
  editor.player.seek(firstFrameFrom(clipEnd(clip)));
  notify(range.insert ? "Inserted at the playhead" : "Overwritten at the playhead", undefined, "source");
}

type MarkStore = ReturnType<typeof createStore<Marks>>;

const markIn = (deck: Deck, marks: MarkStore) => marks.patch({ in: deck.frame.get() });
const markOut = (deck: Deck, marks: MarkStore) => marks.patch({ out: deck.frame.get() + 1 });

/** The keys that would drive the film drive the file instead. Answers whether this one did. */
function pressKey(
  { state }: KivoEditor,
  deck: Deck,
  marks: MarkStore,
  place: (insert: boolean) => void,
  chord: Chord,
  { repeat }: KeyboardEvent,
): boolean {
  const keys: Readonly<Record<Chord, () => void>> = {
    Space: () => deck.toggle(),
    J: () => deck.shuttle(-1),
    K: () => deck.pause(),
    L: () => deck.shuttle(1),
    I: () => markIn(deck, marks),
    O: () => markOut(deck, marks),
    Left: () => deck.seek(deck.frame.get() - 1),
    Right: () => deck.seek(deck.frame.get() + 1),
    ",": () => place(true),
    ".": () => place(false),
    Escape: () => state.patch({ sourceMedia: null }),
  };
  const run = keys[chord];
  if (!run) return false;
  if (!repeat || chord === "Left" || chord === "Right") run();
  return true;
}

function SourceTime({ deck, rate }: { readonly deck: Deck; readonly rate: number }) {
  return <output>{useSlice(deck.frame, (frame) => formatTimecode(frame, rate))}</output>;
}

interface ControlsProps {
  readonly deck: Deck;
  readonly marks: MarkStore;
}

function SourceControls({ deck, marks, rate }: ControlsProps & { readonly rate: number }) {
  const isPlaying = useSlice(deck.playing, (playing) => playing);
  const [from, out] = useSlice(marks, (now) => [now.in, now.out]);
  const time = (frame: number | null) => (frame === null ? "—" : formatTimecode(frame, rate));
  return (
    <>
      <IconButton
        icon="step-back"
        label="Back one frame"
        keys="←"
        onClick={() => deck.seek(deck.frame.get() - 1)}
      />
      <IconButton icon={isPlaying ? "pause" : "play"} label="Play" keys="Space" onClick={deck.toggle} />
      <IconButton
        icon="step-fwd"
        label="Forward one frame"
        keys="→"
        onClick={() => deck.seek(deck.frame.get() + 1)}
      />
      <Button kind="quiet" title="Mark in (I)" onClick={() => markIn(deck, marks)}>
        In {time(from)}
      </Button>
      <Button kind="quiet" title="Mark out (O)" onClick={() => markOut(deck, marks)}>
        Out {time(out === null ? null : out - 1)}
      </Button>
    </>
  );
}

function ScrubBar({ deck, marks, last }: ControlsProps & { readonly last: number }) {
  const frame = useSlice(deck.frame, (now) => now);
  const range = useSlice(marks, (now) => [now.in, now.out]);
  const share = (at: number) => `${(100 * at) / (last + 1)}%`;
  const scrub = (event: PointerEvent<HTMLElement>) => {
    if (event.type === "pointerdown") event.currentTarget.setPointerCapture(event.pointerId);
    else if (!event.currentTarget.hasPointerCapture(event.pointerId)) return;
    const { left, width } = event.currentTarget.getBoundingClientRect();
    deck.seek(Math.floor(clamp((event.clientX - left) / width, 0, 1) * last));
  };
  const [from, out] = range;
  return (
    <div className="kv-scrub" onPointerDown={scrub} onPointerMove={scrub}>
      <i />
      {(from !== null || out !== null) && (
        <i
          className="range"
          style={{ left: share(from ?? 0), right: `calc(100% - ${share(out ?? last + 1)})` }}
        />
      )}
      <b style={{ left: share(frame + 0.5) }} />
    </div>
  );
}
