import { type CSSProperties, memo, type PointerEvent, useEffect, useRef } from "react";
import { clamp } from "../../../../base/maths.ts";
import { Icon, type IconName, useSlice } from "../../../../kit/index.ts";
import { moveSceneKey } from "../../../model/animation/edit-keys.ts";
import { keyUnderPlayhead } from "../../../model/animation/tracks.ts";
import { sceneItemName } from "../../../model/operations/items.ts";
import {
  easingOptions,
  type MovementPath,
  optionLabel,
  type SceneKeyframe,
  type SceneTrack,
  type SelectionRef,
} from "../../../model/records/index.ts";
import { type EditorContext, useEditor, useEditorState, useScene, useSelected } from "../context.ts";
import { objectIcon } from "../left/outliner.tsx";
import { rulerTicks } from "./time-text.ts";

/** Steps of a second that the hand sets */
const steps = 24;

/** A line for everything that has keys, and for everybody who walks */
export function KeyLanes() {
  const editor = useEditor();
  const tracks = useScene(({ animation }) => animation.tracks);
  const paths = useScene((scene) => scene.paths.filter(({ animates, subjectID }) => animates && subjectID));
  const duration = useScene(({ animation }) => animation.duration);
  const keyed = tracks.filter(({ keys }) => keys.length);
  const press = useTimeHand(editor, duration);
  return (
    <div className="lanes" style={{ "--duration": duration } as CSSProperties} {...press}>
      <div className="all">
        <div className="ruler">
          <span />
          <div className="time">
            {rulerTicks(duration).map((second) => (
              <i key={second} style={at(second)}>
                {second < duration && `${second}s`}
              </i>
            ))}
          </div>
        </div>
        {keyed.map((track) => (
          <TrackLane key={track.id} track={track} />
        ))}
        {paths.map((path) => (
          <PathLane key={path.id} path={path} duration={duration} />
        ))}
        {!keyed.length && !paths.length && (
          <p>Move something, then press K to keyframe it. Move the playhead, change it, and press K again.</p>
        )}
        <PlayheadLine />
      </div>
    </div>
  );
}

const at = (time: number): CSSProperties => ({ "--at": time }) as CSSProperties;

interface LaneNameProps {
  readonly icon: IconName;
  readonly name: string;
  /** Nothing for the world around */
  readonly item?: SelectionRef | undefined;
}

function LaneName({ icon, name, item }: LaneNameProps) {
  const { select } = useEditor();
  const selected = useSelected();
  const isOn = item !== undefined && selected?.id === item.id;
  return (
    <button type="button" className={isOn ? "on" : ""} onClick={() => item && select([item])}>
      <Icon name={icon} size={16} />
      <span>{name}</span>
    </button>
  );
}

const icons = { effect: "sparkle", light: "bulb", camera: "camera", environment: "globe" } as const;

const TrackLane = memo(({ track }: { readonly track: SceneTrack }) => {
  const { id, kind, targetID, keys } = track;
  const item = kind !== "environment" && targetID ? { kind, id: targetID } : undefined;
  const name = useScene((scene) => (item ? sceneItemName(scene, item) : "World"));
  const icon = useScene((scene) => {
    if (kind !== "object") return icons[kind];
    const object = scene.objects.find((each) => each.id === targetID);
    return object ? objectIcon(object) : "cube";
  });
  const [first, last] = [keys[0]!.time, keys.at(-1)!.time];
  return (
    <div className="lane">
      <LaneName icon={icon} name={name} item={item} />
      <div className="time">
        <i className="span" style={{ ...at(first), "--long": last - first } as CSSProperties} />
        {keys.map((key) => (
          <Key key={key.id} track={id} value={key} />
        ))}
        <KeyHere keys={keys} />
      </div>
    </div>
  );
});

/** Its shape tells how the motion goes on. */
const Key = memo(({ track, value }: { readonly track: string; readonly value: SceneKeyframe }) => (
  <i
    className={`key ${value.easing}`}
    style={at(value.time)}
    data-track={track}
    data-key={value.id}
    title={`${value.time.toFixed(2)} s · ${optionLabel(easingOptions, value.easing)}`}
  />
));

/** Lights the key at the playhead from above, so that the keys themselves are never drawn anew for it. */
function KeyHere({ keys }: { readonly keys: readonly SceneKeyframe[] }) {
  const { playhead } = useEditor();
  const isPlaying = useEditorState(({ playing }) => playing);
  const here = useSlice(playhead, (time) => (isPlaying ? undefined : keyUnderPlayhead(keys, time)));
  return here ? <i className={`key here ${here.easing}`} style={at(here.time)} /> : null;
}

function PathLane({ path, duration }: { readonly path: MovementPath; readonly duration: number }) {
  const { id, name, startTime, travelDuration, colorHex } = path;
  const long = clamp(duration - startTime, 0, travelDuration);
  return (
    <div className="lane">
      <LaneName icon="route" name={name} item={{ kind: "path", id }} />
      <div className="time">
        <i
          className="walk"
          title={name}
          style={{ ...at(startTime), "--long": long, "--walk": `#${colorHex}` } as CSSProperties}
        />
      </div>
    </div>
  );
}

/** The only thing that moves while the scene plays */
function PlayheadLine() {
  const { playhead } = useEditor();
  const line = useRef<HTMLElement>(null);
  useEffect(() => {
    const follow = () => line.current?.style.setProperty("--at", String(playhead.get()));
    follow();
    return playhead.subscribe(follow);
  }, [playhead]);
  return (
    <div className="now">
      <i ref={line} />
    </div>
  );
}

/** A key that goes along, by its ids: its place in the list changes on the way */
interface HeldKey {
  readonly track: string;
  readonly id: string;
  /** Pixels from its middle to the pointer */
  readonly beside: number;
  readonly pressedAt: number;
  moved: boolean;
}

interface Held {
  /** From the start of the scene to its end: the lanes have some room beside it. */
  readonly time: HTMLElement;
  readonly key?: HeldKey;
  readonly release: () => void;
}

/** Pixels that decide between a click on a key and a drag of it */
const slack = 3;

/** A press sets the playhead; from a key on it takes the key along, and Escape puts it back. */
function useTimeHand(editor: EditorContext, duration: number) {
  const held = useRef<Held | null>(null);

  function go({ clientX }: PointerEvent, { time, key }: Held): void {
    if (key && !key.moved && Math.abs(clientX - key.pressedAt) < slack) return;
    if (key) key.moved = true;
    const { left, width } = time.getBoundingClientRect();
    const share = clamp((clientX - (key?.beside ?? 0) - left) / width, 0, 1);
    const next = Math.min(duration, Math.round(share * duration * steps) / steps);
    if (key) editor.change((scene) => moveSceneKey(scene, key.track, key.id, next), "Move key");
    editor.playhead.set(next);
  }

  function end(keeps: boolean): void {
    const { key, release } = held.current ?? {};
    held.current = null;
    release?.();
    if (!key) return;
    if (keeps) editor.gesture.onEnd();
    else editor.cancelGesture();
  }

  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      const target = event.target as HTMLElement;
      const time = event.currentTarget.querySelector<HTMLElement>(".now")!;
      if (event.button !== 0 || !target.closest(".time") || held.current) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      editor.state.patch({ playing: false });
      const stop = (pressed: KeyboardEvent) => {
        if (pressed.key !== "Escape") return;
        pressed.stopPropagation();
        end(false);
      };
      window.addEventListener("keydown", stop, true);
      const release = () => window.removeEventListener("keydown", stop, true);
      const { track, key: id } = target.dataset;
      if (!track || !id) {
        held.current = { time, release };
        return go(event, held.current);
      }
      const key = editor.history.doc.animation.tracks
        .find((each) => each.id === track)
        ?.keys.find((each) => each.id === id);
      const { left, width } = target.getBoundingClientRect();
      const pressedAt = event.clientX;
      const beside = pressedAt - left - width / 2;
      held.current = { time, key: { track, id, beside, pressedAt, moved: false }, release };
      editor.gesture.onStart();
      if (key) editor.playhead.set(key.time);
    },
    onPointerMove(event: PointerEvent) {
      if (held.current) go(event, held.current);
    },
    onPointerUp: () => end(true),
    onPointerCancel: () => end(false),
  };
}
