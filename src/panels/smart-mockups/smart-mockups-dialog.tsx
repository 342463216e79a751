import { type DragEvent, useEffect, useReducer, useRef, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { artboardOrFirst } from "../../design/document.ts";
import { Button, ColourField, FileInput, notify, SegmentedControl, Select } from "../../kit/index.ts";
import type { SmartMockupScene } from "../../render/mockups/smart/scene.ts";
import { smartMockupScenes } from "../../render/mockups/smart/smart-scenes.ts";
import { pictures } from "../../store/pictures.ts";
import { LargeTool, Tile } from "../large-tool/large-tool.tsx";
import { useClosing } from "../large-tool/use-closing.ts";
import type { MockupSource } from "./build-mockup.ts";
import { createMockup } from "./create-mockup.ts";
import { type Artwork, takeArtwork, useSceneArt } from "./scene-art.ts";
import { createSceneBoard, type SceneBoard } from "./scene-board.ts";
import "./smart-mockups.css";

/** Pixels of the large picture and of the small ones */
const widths = { large: 1200, small: 240 };

/** An artboard or a picture in a painted scene, to be kept as an artboard that stays live */
export function SmartMockupsDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const { close, signal } = useClosing(onClose);
  const doc = useEditorState((state) => state.doc);
  const [boardID, setBoardID] = useState(() => {
    const board = activeBoard(editor.state.get());
    // Beside a mockup, the next one shows the same cover.
    return board.layers.find(({ smart }) => smart?.part)?.smart?.boardID ?? board.id;
  });
  const [picture, setPicture] = useState<Artwork | null>(null);
  const [colour, setColour] = useState("#d9c7e3");
  const [scene, setScene] = useState<SmartMockupScene>(smartMockupScenes[0]!);
  const [isShown, show] = useReducer(() => true, false);
  const [busy, setBusy] = useState(false);
  const input = useRef<HTMLInputElement>(null);
  const board = artboardOrFirst(doc, boardID);
  const art = useSceneArt(doc, board, picture, editor.images);
  // Nobody else holds the picture until the mockup is made.
  const held = useRef(picture);
  held.current = picture;
  useEffect(() => pictures.addHolder(() => (held.current ? [held.current] : [])), []);

  const [scenes] = useState(createSceneBoard);
  useEffect(() => scenes.dress({ colour, art: art ?? null }), [scenes, colour, art]);
  useEffect(() => scenes.dispose, [scenes]);

  const take = async (file: File | undefined) => {
    if (!file?.type.startsWith("image/")) return;
    try {
      setPicture(await takeArtwork(file));
    } catch (error) {
      notify(errorText(error, "That picture couldn't be opened."));
    }
  };
  const create = async () => {
    const source: MockupSource = picture
      ? { assetSrc: picture.src, assetName: picture.name, size: picture.size }
      : { boardID: board.id };
    setBusy(true);
    try {
      await createMockup(editor, scene, colour, source, art?.needsLight, signal);
      close();
    } catch (error) {
      notify(errorText(error, "The mockup couldn't be made."));
      setBusy(false);
    }
  };

  const isReady = isShown && art !== undefined;
  return (
    <LargeTool
      title="Smart mockups"
      eyebrow="See it for real — and keep it live"
      icon="mockup"
      className="vm3-smart-mockups"
      busy={busy ? "Painting the scene…" : isReady ? null : "Getting the picture ready…"}
      onClose={close}
      subject={
        <>
          <b>{scene.name}</b> · {scene.width} × {scene.height}
        </>
      }
      end={
        <Button kind="primary" icon="mockup" disabled={!art || busy} onClick={() => void create()}>
          Create mockup
        </Button>
      }
      which={
        <>
          <h3>Scenes</h3>
          <div className="vm3-tiles">
            {smartMockupScenes.map((one) => (
              <Tile
                key={one.id}
                label={one.name}
                title={one.note}
                active={one === scene}
                onClick={() => setScene(one)}
              >
                <ScenePicture scenes={scenes} scene={one} width={widths.small} />
              </Tile>
            ))}
          </div>
        </>
      }
      bar={
        <>
          <span className="named">What goes in it</span>
          <SegmentedControl
            radio
            label="What goes in it"
            value={picture ? "picture" : "artboard"}
            options={[
              {
                value: "artboard",
                title: "An artboard",
                label: (
                  <>
                    An artboard <small>stays live</small>
                  </>
                ),
              },
              { value: "picture", label: picture?.name ?? "A picture…" },
            ]}
            onChange={(choice) => (choice === "picture" ? input.current!.click() : setPicture(null))}
          />
          <FileInput
            ref={input}
            hidden
            accept="image/*"
            aria-label="Picture file"
            onFiles={([file]) => void take(file)}
          />
          {!picture && (
            <Select
              label="Artboard"
              showLabel
              value={board.id}
              options={doc.artboards.map(({ id, name }) => ({ value: id, label: name }))}
              onChange={setBoardID}
            />
          )}
          <ColourField label="Backdrop colour" value={colour} onChange={setColour} />
        </>
      }
      hint={`${scene.note}. ${
        picture
          ? "The picture is placed with perspective — drag its corners later with Edit points (A)."
          : "Every slot is a smart layer of your artboard, so edits there show up here."
      }`}
    >
      <DropPlace onDrop={(file) => void take(file)} ratio={scene.width / scene.height}>
        <ScenePicture
          key={scene.id}
          scenes={scenes}
          scene={scene}
          width={Math.min(scene.width, widths.large)}
          name={`${scene.name} preview`}
          onDrawn={show}
        />
      </DropPlace>
    </LargeTool>
  );
}

interface ScenePictureProps {
  readonly scenes: SceneBoard;
  readonly scene: SmartMockupScene;
  readonly width: number;
  /** Without one it stands beside its name. */
  readonly name?: string;
  /** It shows for the first time. */
  readonly onDrawn?: () => void;
}

function ScenePicture({ scenes, scene, width, name, onDrawn }: ScenePictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => scenes.show(scene, canvas.current!, width, onDrawn), [scenes, scene, width, onDrawn]);
  return (
    <canvas
      ref={canvas}
      width={width}
      height={Math.round((scene.height * width) / scene.width)}
      {...(name ? { role: "img", "aria-label": name } : { "aria-hidden": true })}
    />
  );
}

interface DropPlaceProps {
  readonly ratio: number;
  readonly onDrop: (file: File | undefined) => void;
  readonly children: React.ReactNode;
}

/** Takes the picture files that are dropped on the preview. */
function DropPlace({ ratio, onDrop, children }: DropPlaceProps) {
  const [over, setOver] = useState(false);
  const hold = (event: DragEvent) => {
    event.preventDefault();
    event.stopPropagation();
    setOver(true);
  };
  return (
    <figure
      style={{ "--ratio": ratio } as React.CSSProperties}
      onDragEnter={hold}
      onDragOver={hold}
      onDragLeave={(event) => {
        if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setOver(false);
      }}
      onDrop={(event) => {
        event.preventDefault();
        event.stopPropagation();
        setOver(false);
        onDrop(event.dataTransfer.files[0]);
      }}
    >
      {children}
      {over && <p>Drop a picture to put it in the mockup</p>}
    </figure>
  );
}
