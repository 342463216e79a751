import { useRef, useState, useSyncExternalStore } from "react";
import { keysText } from "../../../base/platform.ts";
import type { Command } from "../../../commands/command.ts";
import { IconButton, type IconName, useSlice } from "../../../kit/index.ts";
import { timelineEnd } from "../../model/records/project.ts";
import { formatTimecode, parseTimecode } from "../../model/timecode.ts";
import { CommandButton, useKeysOf } from "../commands/command-button.tsx";
import { nextFrame, playOrPause, previousFrame, toEnd, toStart } from "../commands/playback.ts";
import { lastFrameOf } from "../commands/reach.ts";
import { type KivoEditor, useKivo, useProject } from "../editor/context.ts";

/** Where the film stands, and what moves it */
export function Transport() {
  const { player, history } = useKivo();
  const fps = useProject((project) => project.fps);
  const end = useProject(timelineEnd);
  const [loop, setLoop] = useState(player.loop);
  // These two respect the marked range, other than the keys that they share a name with.
  const toIn = () => player.seek(history.doc.inPoint ?? 0);
  const toOut = () => player.seek(history.doc.outPoint ?? lastFrameOf(history.doc));
  return (
    <footer className="kv-transport">
      <span>
        <Timecode fps={fps} />
      </span>
      <span>
        <Jump icon="to-start" label="Go to start" command={toStart} run={toIn} />
        <CommandButton icon="step-back" command={previousFrame} />
        <PlayButton />
        <CommandButton icon="step-fwd" command={nextFrame} />
        <Jump icon="to-end" label="Go to end" command={toEnd} run={toOut} />
        <IconButton
          icon="loop"
          label="Loop (in to out)"
          active={loop}
          onClick={() => {
            player.loop = !loop;
            setLoop(!loop);
          }}
        />
        <ShuttleRate />
      </span>
      <output title="Length">{formatTimecode(end, fps)}</output>
    </footer>
  );
}

interface JumpProps {
  readonly icon: IconName;
  readonly label: string;
  /** Whose keys do nearly the same */
  readonly command: Command<KivoEditor>;
  readonly run: () => void;
}

function Jump({ icon, label, command, run }: JumpProps) {
  const keys = useKeysOf(command);
  return <IconButton icon={icon} label={label} keys={keys && keysText(keys)} onClick={run} />;
}

function PlayButton() {
  const { player } = useKivo();
  const keys = useKeysOf(playOrPause);
  const isPlaying = useSyncExternalStore(player.playhead.subscribe, player.playhead.isPlaying);
  return (
    <IconButton
      icon={isPlaying ? "pause" : "play"}
      label={isPlaying ? "Pause" : "Play"}
      keys={keys && keysText(keys)}
      onClick={() => player.toggle()}
    />
  );
}

function ShuttleRate() {
  const { player } = useKivo();
  const rate = useSyncExternalStore(player.playhead.subscribe, () => player.shuttleRate);
  return rate === 0 || rate === 1 ? null : (
    <small>
      {rate > 0 ? "▶" : "◀"}
      {Math.abs(rate)}×
    </small>
  );
}

function enter(field: HTMLInputElement | null): void {
  field?.focus();
  field?.select();
}

/** Where the playhead stands; a click lets one type where it should. */
function Timecode({ fps }: { readonly fps: number }) {
  const { player } = useKivo();
  const text = useSlice(player.playhead, (frame) => formatTimecode(Math.round(frame), fps));
  const [typing, setTyping] = useState(false);
  const dropped = useRef(false);
  if (!typing)
    return (
      <button type="button" title="Click to type a timecode" onClick={() => setTyping(true)}>
        <output>{text}</output>
      </button>
    );
  return (
    <input
      aria-label="Timecode"
      defaultValue={text}
      ref={enter}
      data-editing
      onKeyDown={(event) => {
        if (event.key !== "Enter" && event.key !== "Escape") return;
        dropped.current = event.key === "Escape";
        event.currentTarget.blur();
      }}
      onBlur={({ currentTarget: { value, defaultValue } }) => {
        const isTyped = !dropped.current && value !== defaultValue;
        const frame = isTyped ? parseTimecode(value, fps) : undefined;
        if (frame !== undefined) player.seek(frame);
        dropped.current = false;
        setTyping(false);
      }}
    />
  );
}
