/*
 * Offers title templates and graphics as tiles, and puts the clicked one into the film. Each click
 * handler first settles a start frame, then hands addToFilm a function that takes a project and
 * gives back a changed one; length and track are worked out inside it, from the project it
 * receives. Template tiles can also be dragged and then carry their template id, while the
 * graphics here answer to clicks alone. Cameras take a way of their own because they need the
 * topmost track.
 */
import { Icon } from "../../../../kit/index.ts";
import { addTrack, findFreeTrack, isTrackFree, tracksOf } from "../../../model/operations/changes.ts";
import { type ClipKind, newClip } from "../../../model/records/clip.ts";
import { insertTitle, TITLES, type TitleTemplate } from "../../../model/templates/titles.ts";
import { landingOf, playheadOf } from "../../commands/reach.ts";
import { type KivoEditor, useKivo } from "../../editor/context.ts";
import { dragTypes } from "../../timeline/drag-types.ts";
import { addToFilm, openTarget, placeClip, secondsOf, toEndOfFilm } from "../adding.ts";
import { LookPicture } from "../look-pictures/look-picture.tsx";
import { groupsOf, Tile, TileGroup } from "../tiles.tsx";
import { type BasicGraphic, basicGraphics, particleGraphics } from "./basics.ts";
import "./titles-bin.css";

/** Particles come last: they are many, and whoever opens this bin mostly looks for words. */
export function TitlesBin() {
  const editor = useKivo();
  return (
    <div className="bin vm3-scroller">
      <Graphics name="Basics" graphics={basicGraphics} />
      {groupsOf(TITLES).map(([group, templates]) => (
        <TileGroup key={group} name={group}>
          {templates.map((template) => (
            <Tile
              key={template.id}
              name={template.name}
              title={`Add ${template.name} at the playhead, or drag it onto the timeline`}
              drag={{ type: dragTypes.title, id: template.id }}
              onClick={() => addTitle(editor, template)}
            >
              {template.group === "3D" ? (
                <Solid look={template.id} />
              ) : (
                <LookPicture kind="title" id={template.id}>
                  <Icon name="text" size={20} />
                </LookPicture>
              )}
            </Tile>
          ))}
        </TileGroup>
      ))}
      <Graphics name="Particles" graphics={particleGraphics} />
    </div>
  );
}

interface GraphicsProps {
  readonly name: string;
  readonly graphics: readonly BasicGraphic[];
}

function Graphics({ name, graphics }: GraphicsProps) {
  const editor = useKivo();
  return (
    <TileGroup name={name}>
      {graphics.map((graphic) => (
        <Tile
          key={graphic.name}
          name={graphic.name}
          title={`Add ${graphic.name} at the playhead`}
          onClick={() => (graphic.kind === "camera" ? addCamera(editor) : addGraphic(editor, graphic))}
        >
          <GraphicPicture {...graphic} />
        </Tile>
      ))}
    </TileGroup>
  );
}

/** They only act on what others show. */
const unseen: ReadonlySet<ClipKind> = new Set(["null", "camera", "adjustment"]);

/**
 * Passes LookPicture the name and not the kind, as several graphics may share one kind. Kinds in
 * `unseen` have nothing to picture and get the bare icon.
 */
function GraphicPicture({ kind, name, icon }: BasicGraphic) {
  const sign = <Icon name={icon} size={20} />;
  if (unseen.has(kind)) return sign;
  if (kind === "title3d") return <Solid look="gold3d" />;
  return (
    <LookPicture kind="graphic" id={name}>
      {sign}
    </LookPicture>
  );
}

/** Stands for a 3D title: without a graphics card, the first light on a true one takes seconds. */
const Solid = ({ look }: { readonly look: string }) => <em className={`kv-solid ${look}`}>3D</em>;

/**
 * A graphic without a clipName lends its own name to the clip. The name is spread in after the
 * content, so it wins over a name that the content might carry.
 */
function addGraphic(editor: KivoEditor, { kind, content, name, clipName = name }: BasicGraphic): void {
  const isAdjustment = kind === "adjustment";
  // An adjustment starts exactly at the playhead and runs to the end of the film; other graphics
  // start where landingOf says and last five seconds, which is 150 frames at 30 fps.
  const frame = isAdjustment ? playheadOf(editor) : landingOf(editor);
  addToFilm(editor, clipName, isAdjustment ? "effects" : "content", (project) => {
    const length = isAdjustment ? toEndOfFilm(project, frame) : secondsOf(project, 5);
    const found = findFreeTrack(project, "video", frame, length, openTarget(editor, frame, length));
    // The clip goes into found.project, not into the project passed in, because found.track
    // belongs to that result.
    return placeClip(
      found.project,
      newClip(kind, found.track, frame, length, { ...content, name: clipName }),
    );
  });
}

/** A camera films the tracks below its own: it stands on top of all, to the end of the film. */
function addCamera(editor: KivoEditor): void {
  // Taken before the change, so that start and length inside it refer to the same frame.
  const frame = playheadOf(editor);
  addToFilm(editor, "3D camera", "video", (project) => {
    const length = toEndOfFilm(project, frame);
    const [top] = tracksOf(project, "video");
    // With no video track at all, `top` is undefined and a track is added, just as when the top
    // one is locked or occupied in this stretch.
    const isFree = top && !top.locked && isTrackFree(project, top.id, frame, length);
    const extended = isFree ? project : addTrack(project, "video");
    // Reads the first of all tracks, not `top`. This holds as long as video tracks lead the list
    // and addTrack puts a new one in front.
    const clip = newClip("camera", extended.tracks[0].id, frame, length, { name: "Camera" });
    return placeClip(extended, clip);
  });
}

function addTitle(editor: KivoEditor, template: TitleTemplate): void {
  const frame = landingOf(editor);
  addToFilm(editor, template.name, "content", (project) => {
    const parts = template.parts(project.width, project.height, project.fps);
    // The parts are made here just to measure the title: one from 0 for 60 frames and one from 30
    // for 90 give 120. A template needs at least one part, since Math.max of nothing is -Infinity.
    const length = Math.max(...parts.map((part) => part.start + part.length));
    return insertTitle(project, template, frame, openTarget(editor, frame, length));
  });
}
