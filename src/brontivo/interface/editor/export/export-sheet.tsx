import { useEffect, useRef, useState } from "react";
import { errorText } from "../../../../base/error-text.ts";
import { fileNameOf } from "../../../../base/file-names.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { Button, Modal, notify, SegmentedControl, Select, Tabs } from "../../../../kit/index.ts";
import type { SceneCamera, SceneDocument } from "../../../model/records/index.ts";
import type { CaptureWish, Eye } from "../../../stage/capture/capture-request.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { type EditorContext, useEditor, useEditorState, useScene } from "../context.ts";
import { exportSceneFilm, type FilmProgress } from "./export-scene.ts";
import {
  bitRate,
  type ExportSize,
  exportName,
  pictureCount,
  pictureSizes,
  usualSize,
  videoSizes,
} from "./sizes.ts";
import "./export-sheet.css";

type Mode = "picture" | "video";
type PictureFormat = "png" | "jpg";

const rates = ["24", "30", "60"] as const;

export function ExportSheet() {
  const isOpen = useEditorState(({ exporting }) => exporting);
  const viewport = useEditor().viewport.get();
  return isOpen && viewport ? <Sheet viewport={viewport} /> : null;
}

function Sheet({ viewport }: { readonly viewport: SceneViewport }) {
  const editor = useEditor();
  const { state, history, playhead } = editor;
  const scene = useScene((now) => now);
  const [mode, setMode] = useState<Mode>("picture");
  const shot = scene.cameras.find(({ id }) => id === scene.activeCameraID);
  const [cameraID, setCameraID] = useState(shot?.id ?? "");
  const camera = scene.cameras.find(({ id }) => id === cameraID);
  const usual = (next: Mode, through?: SceneCamera) => usualSize(next, through?.frameFormat ?? "landscape");
  const [size, setSize] = useState(() => usual("picture", camera));
  const [format, setFormat] = useState<PictureFormat>("png");
  const [rate, setRate] = useState<(typeof rates)[number]>("30");
  const [progress, setProgress] = useState<FilmProgress | null>(null);
  const [complaint, setComplaint] = useState("");
  const stop = useRef<AbortController | null>(null);
  const sizes = mode === "picture" ? pictureSizes : videoSizes;
  const close = () => {
    if (!progress) state.patch({ exporting: false });
  };
  /** Whatever is being made is given up. */
  const leave = () => state.patch({ exporting: false });
  useEffect(() => () => stop.current?.abort(), []);

  async function savePicture(): Promise<boolean> {
    const { width, height } = size;
    stop.current = new AbortController();
    const { signal } = stop.current;
    const wish: CaptureWish = {
      width,
      height,
      eye: eyeOf(editor, viewport, cameraID),
      time: playhead.get(),
      tier: viewport.tier,
      samples: 32,
      type: format === "png" ? "image/png" : "image/jpeg",
    };
    const picture = await editor
      .photographer()
      .take(history.doc, wish, undefined, (share) => setProgress({ frame: share, total: 1, fps: 0 }));
    if (signal.aborted) return false;
    const suggestedName = `${exportName(scene.title)}.${format}`;
    const data = new Uint8Array(await picture.arrayBuffer());
    const file = await desktop().exportFile({ suggestedName, data, extension: format });
    if (file) notify(`Exported ${fileNameOf(file.path)}`, "success");
    return file !== null;
  }

  async function saveFilm(): Promise<boolean> {
    const fps = Number(rate);
    const count = pictureCount(scene.animation.duration, fps);
    setProgress({ frame: 0, total: count, fps: 0 });
    stop.current = new AbortController();
    const { width, height } = size;
    const film = {
      ...{ scene: history.doc, eye: camera ? cameraID : viewport.orbit, tier: viewport.tier },
      ...{ width, height, fps, mbps: bitRate(width), count },
    };
    state.patch({ filming: true });
    const path = await exportSceneFilm(
      exportName(scene.title),
      film,
      setProgress,
      stop.current.signal,
    ).finally(() => state.patch({ filming: false }));
    if (path !== null) notify("Video exported", "success");
    return path !== null;
  }

  async function run(): Promise<void> {
    setComplaint("");
    setProgress({ frame: 0, total: 1, fps: 0 });
    try {
      const isDone = await (mode === "picture" ? savePicture() : saveFilm());
      if (isDone) state.patch({ exporting: false });
    } catch (error) {
      setComplaint(
        errorText(error, mode === "picture" ? "Couldn't make that picture." : "The video failed."),
      );
    }
    setProgress(null);
  }

  const cameras = scene.cameras.map(({ id, name }) => ({
    value: id,
    label: id === scene.activeCameraID ? `${name} (shot)` : name,
  }));
  return (
    <Modal title="Export" bare wide className="bv-export" onClose={close}>
      <Preview size={size} cameraID={cameraID} viewport={viewport} isPaused={progress !== null} />
      <div className="options">
        <h1>Export</h1>
        <fieldset disabled={progress !== null}>
          <Tabs
            label="What to export"
            value={mode}
            options={[
              { value: "picture", label: "Picture" },
              { value: "video", label: "Video" },
            ]}
            onChange={(next) => {
              setMode(next);
              setSize(usual(next, camera));
            }}
          />
          <Select
            label="Through"
            showLabel
            value={cameraID}
            options={[{ value: "", label: "My current view" }, ...cameras]}
            onChange={(next) => {
              const through = scene.cameras.find(({ id }) => id === next);
              setCameraID(next);
              // Through another camera of the same shape, the chosen size still fits.
              if (usual(mode, through) !== usual(mode, camera)) setSize(usual(mode, through));
            }}
          />
          <Select
            label="Size"
            showLabel
            value={size.label}
            options={sizes.map(({ label }) => ({ value: label, label }))}
            onChange={(next) => setSize(sizes.find(({ label }) => label === next)!)}
          />
          {mode === "picture" ? (
            <Select
              label="Format"
              showLabel
              value={format}
              options={[
                { value: "png", label: "PNG (best quality)" },
                { value: "jpg", label: "JPEG (smaller)" },
              ]}
              onChange={setFormat}
            />
          ) : (
            <div className="rate">
              <span>Frame rate</span>
              <SegmentedControl
                label="Frame rate"
                value={rate}
                options={rates.map((value) => ({ value, label: `${value} fps` }))}
                onChange={setRate}
              />
            </div>
          )}
        </fieldset>
        {mode === "video" && !progress && <p>{filmNote(scene)}</p>}
        {progress && <Progress mode={mode} progress={progress} />}
        {complaint && <p role="alert">{complaint}</p>}
        <footer>
          {progress && mode === "video" ? (
            <Button onClick={() => stop.current?.abort()}>Stop</Button>
          ) : (
            <Button onClick={leave}>Cancel</Button>
          )}
          <Button kind="primary" disabled={progress !== null} onClick={() => void run()}>
            Export…
          </Button>
        </footer>
      </div>
    </Modal>
  );
}

function filmNote({ animation, paths }: SceneDocument): string {
  const moves = animation.tracks.length > 0 || paths.length > 0;
  const what = moves
    ? "your keyframes and paths play"
    : "nothing is animated yet, so it'll be a still shot (water, weather and magic still move)";
  return `${animation.duration} seconds · H.264 MP4 · ${what}.`;
}

function Progress({ mode, progress }: { readonly mode: Mode; readonly progress: FilmProgress }) {
  const { frame, total, fps } = progress;
  const speed = fps ? ` · ${fps.toFixed(1)} fps` : "";
  return (
    <div className="progress" role="status">
      <progress max={1} value={mode === "picture" && !frame ? undefined : frame / total} />
      {mode === "picture" ? "Rendering at full quality…" : `Frame ${frame} of ${total}${speed}`}
    </div>
  );
}

/** The orbit is one's own view also while one looks through a camera. */
function eyeOf(editor: EditorContext, viewport: SceneViewport, cameraID: string): Eye {
  const camera = editor.shown.get().cameras.find(({ id }) => id === cameraID);
  return camera ? { camera } : { orbit: viewport.orbit };
}

/** Pixels of the longer side */
const previewSide = 992;

interface PreviewProps {
  readonly size: ExportSize;
  readonly cameraID: string;
  readonly viewport: SceneViewport;
  readonly isPaused: boolean;
}

/** The shot that will be written, in its shape */
function Preview({ size, cameraID, viewport, isPaused }: PreviewProps) {
  const editor = useEditor();
  const [address, setAddress] = useState<string | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const { width, height } = size;
  useEffect(() => {
    if (isPaused) return;
    const wanted = new AbortController();
    const { signal } = wanted;
    setFailed(false);
    const scale = previewSide / Math.max(width, height);
    const wish = {
      width: Math.round(width * scale),
      height: Math.round(height * scale),
      eye: eyeOf(editor, viewport, cameraID),
      time: editor.playhead.get(),
      tier: viewport.tier,
      samples: 8,
      type: "image/webp",
    } as const;
    editor
      .photographer()
      .take(editor.history.doc, wish, signal)
      .then(
        (picture) => !signal.aborted && setAddress(URL.createObjectURL(picture)),
        () => !signal.aborted && setFailed(true),
      );
    return () => wanted.abort();
  }, [editor, viewport, cameraID, width, height, isPaused]);
  useEffect(() => () => void (address && URL.revokeObjectURL(address)), [address]);
  return (
    <figure className={isPaused ? "busy" : ""}>
      <div style={{ aspectRatio: `${width} / ${height}` }}>
        {address ? (
          <img src={address} alt="The shot as it will be written" />
        ) : (
          !isPaused && <p>{hasFailed ? "No preview of this shot." : "Drawing the preview…"}</p>
        )}
      </div>
    </figure>
  );
}
