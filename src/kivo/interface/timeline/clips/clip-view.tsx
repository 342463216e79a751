import { type CSSProperties, memo, useCallback } from "react";
import { clamp } from "../../../../base/maths.ts";
import { Icon } from "../../../../kit/index.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import { formatTimecode } from "../../../model/timecode.ts";
import { badgesOf, labelHues, looksSame } from "./clip-looks.ts";
import { ClipStrip } from "./clip-strip.tsx";
import "../../editor/clip-hues.css";
import "./clip-view.css";

interface ClipViewProps {
  readonly clip: KivoClip;
  readonly media: MediaItem | undefined;
  /** Of the row */
  readonly top: number;
  readonly height: number;
  readonly ppf: number;
  readonly fps: number;
  readonly selected: boolean;
  readonly dim: boolean;
  /** It lies over the end of another one. */
  readonly covering: boolean;
  /** It may begin left of the visible part: then its name stays in view. */
  readonly reachesIn: boolean;
  /** By clip: whoever holds them lays the clips where they start. */
  readonly elements: Map<string, HTMLElement>;
}

/** Pixels of air above and below a clip */
const air = 2;
/** Narrower clips have no handles for fades, lower ones no line for the volume. */
const [leastWidth, leastHeight] = [24, 30] as const;
/** Narrower ones are a plain colour: hundreds of them show at a time. */
const leastForContent = 16;

const widthOf = ({ clip, ppf }: ClipViewProps): number => Math.max(2, clip.length * ppf);

/** It shows pictures or sound, as far as they are in view. */
const hasStrip = (props: ClipViewProps): boolean =>
  widthOf(props) >= leastForContent &&
  (props.clip.kind === "audio" ||
    (props.media !== undefined && ["video", "image"].includes(props.clip.kind)));

/** One clip. What a press on its parts does is found by their `data-zone`. */
export const ClipView = memo(function ClipView(props: ClipViewProps) {
  const { clip, media, top, height, ppf, fps, selected, dim, covering, reachesIn, elements } = props;
  const { id } = clip;
  const width = widthOf(props);
  const high = height - 2 * air;
  const isPlain = width < leastForContent;
  const hold = useCallback(
    (element: HTMLElement | null) => {
      if (element) elements.set(id, element);
      else elements.delete(id);
    },
    [elements, id],
  );
  const classes = [
    "kv-clip",
    clip.kind,
    selected && "selected",
    covering && "covering",
    isPlain ? "plain" : reachesIn && "reaches-in",
    (dim || !clip.enabled) && "dim",
    high < leastHeight && !hasStrip(props) && "low",
  ];
  const hue = clip.label && { "--kind": labelHues[clip.label] };
  return (
    <div
      className={classes.filter(Boolean).join(" ")}
      ref={hold}
      style={{ top: top + air, width, height: high, ...hue } as CSSProperties}
      data-clip={clip.id}
      title={`${clip.name} · ${formatTimecode(clip.length, fps)}`}
    >
      {hasStrip(props) && (
        <ClipStrip
          clip={clip}
          media={media}
          left={clip.start * ppf}
          width={width}
          height={high}
          ppf={ppf}
          fps={fps}
        />
      )}
      <Face
        clip={clip}
        media={media}
        width={width}
        height={high}
        ppf={ppf}
        skip={Math.min(width - 60, coveredStart(clip, fps) * ppf)}
      />
      {selected && !isPlain && <Keyframes clip={clip} ppf={ppf} fps={fps} />}
    </div>
  );
}, sameButForStart);

/** Most clips that are dragged are only laid elsewhere: with hundreds in hand, drawing them anew takes too long. */
function sameButForStart(a: ClipViewProps, b: ClipViewProps): boolean {
  const names = Object.keys(a) as (keyof ClipViewProps)[];
  if (!names.every((name) => name === "clip" || a[name] === b[name])) return false;
  return (
    a.clip === b.clip || (!hasStrip(b) && a.clip.transIn === b.clip.transIn && looksSame(a.clip, b.clip))
  );
}

/** Frames of the clip's start under a transition or a short fade; its name stands beside them. */
const coveredStart = ({ transIn, fadeIn }: KivoClip, fps: number): number =>
  Math.max(transIn ? transIn.length / 2 : 0, fadeIn <= fps ? fadeIn : 0);

interface FaceProps extends Pick<ClipViewProps, "clip" | "media" | "height" | "ppf"> {
  readonly width: number;
  /** Pixels before the name */
  readonly skip: number;
}

/** All but the strip, drawn anew only when it looks different */
const Face = memo(function Face({ clip, media, width, height, ppf, skip }: FaceProps) {
  const edges = (
    <>
      <i className="edge left" data-zone="start" />
      <i className="edge right" data-zone="end" />
    </>
  );
  if (width < leastForContent)
    return (
      <>
        {media?.missing && <b className="missing" />}
        {edges}
      </>
    );
  const fadeIn = Math.min(width, clip.fadeIn * ppf);
  const fadeOut = Math.min(width, clip.fadeOut * ppf);
  const hasVolume = clip.kind === "audio" && height > leastHeight && !clip.keys.volume?.length;
  return (
    <>
      {fadeIn > 0 && <i className="fade in" style={{ width: fadeIn }} />}
      {fadeOut > 0 && <i className="fade out" style={{ width: fadeOut }} />}
      {media?.missing && <b className="missing">Missing: {media.name}</b>}
      <span className="name" style={{ "--skip": `${Math.max(0, skip)}px` } as CSSProperties}>
        {clip.name}
        {badgesOf(clip).map((badge) => (
          <small key={badge}>{badge}</small>
        ))}
        {clip.link !== undefined && <Icon name="link" size={12} />}
      </span>
      {hasVolume && (
        <i
          className="volume"
          data-zone="volume"
          style={{ top: volumeTop(clip.volume, height) }}
          title={`Volume ${clip.volume.toFixed(1)} dB — drag`}
        />
      )}
      {edges}
      {width > leastWidth && (
        <>
          <i className="grip in" data-zone="fade-in" style={{ left: fadeIn }} title="Drag to fade in" />
          <i className="grip out" data-zone="fade-out" style={{ right: fadeOut }} title="Drag to fade out" />
        </>
      )}
    </>
  );
}, sameFace);

function sameFace(a: FaceProps, b: FaceProps): boolean {
  const others = ["media", "width", "height", "ppf", "skip"] as const;
  return others.every((name) => a[name] === b[name]) && looksSame(a.clip, b.clip);
}

/** Pixels of the name's line, above what the clip shows */
const nameHigh = 14;

/** +12 dB lies under the name, -60 at the bottom. */
const volumeTop = (volume: number, height: number): number =>
  nameHigh + (1 - (clamp(volume, -60, 12) + 60) / 72) * (height - nameHigh);

function Keyframes({
  clip,
  ppf,
  fps,
}: {
  readonly clip: KivoClip;
  readonly ppf: number;
  readonly fps: number;
}) {
  return Object.entries(clip.keys).flatMap(([path, keys]) =>
    keys.map(({ f }) => (
      <i
        key={`${path} ${f}`}
        className="diamond"
        data-key={path}
        data-frame={f}
        style={{ left: f * ppf }}
        title={`${path} · ${formatTimecode(clip.start + f, fps)}`}
      />
    )),
  );
}
