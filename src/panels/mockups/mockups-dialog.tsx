import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { slugifyName } from "../../base/file-names.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { artboardOrFirst } from "../../design/document.ts";
import { artboardRect } from "../../design/geometry.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { downloadBlob } from "../../formats/export/deliver.ts";
import { Button, ColourField, Modal, ProFooter, Select } from "../../kit/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import {
  coverMockupScenes,
  type MockupScene,
  renderCoverMockup,
} from "../../render/mockups/cover-mockups.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { addMockupArtboard } from "./add-mockup.ts";
import { useCoverPictures, useSceneThumbnails } from "./scene-pictures.ts";
import "./mockups.css";

/** The active artboard as a finished thing, to be kept as a file or in the design. */
export function Mockups({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const [initialBoard] = useState(() => activeBoard(editor.state.get()).id);
  const download = async (canvas: HTMLCanvasElement, name: string) => {
    try {
      await downloadBlob(await encodePicture(canvas), `${slugifyName(name)}.png`);
    } catch (error) {
      editor.notify(errorText(error, "The mockup couldn't be saved."));
    }
  };
  return (
    <MockupsDialog
      doc={doc}
      images={editor.images}
      initialBoard={initialBoard}
      onClose={onClose}
      onDownload={(canvas, name) => void download(canvas, name)}
      onAdd={(canvas, name, shown) => {
        const { doc: next, artboard } = addMockupArtboard(editor.history.doc, canvas, name, shown);
        editor.commit(next);
        editor.setSel({ boardID: artboard.id, ids: [], board: false });
        editor.fitTo(artboardRect(artboard));
      }}
    />
  );
}

interface MockupsDialogProps {
  readonly doc: Design;
  readonly images: ImageCache;
  readonly initialBoard: string;
  readonly onClose: () => void;
  readonly onDownload: (canvas: HTMLCanvasElement, name: string) => void;
  readonly onAdd: (canvas: HTMLCanvasElement, name: string, shown: Artboard) => void;
}

export function MockupsDialog(props: MockupsDialogProps) {
  const { doc, images, initialBoard, onClose, onDownload, onAdd } = props;
  const [boardID, setBoardID] = useState(initialBoard);
  const [scene, setScene] = useState<MockupScene>(coverMockupScenes[0]);
  const [backdrop, setBackdrop] = useState("#d9c7d9");
  const board = artboardOrFirst(doc, boardID);
  const { cover, of } = useCoverPictures(doc, board, images);
  const thumbnails = useSceneThumbnails(cover, backdrop);
  const [preview, setPreview] = useState<string>();
  useEffect(() => {
    if (cover) setPreview(renderCoverMockup(scene, cover, backdrop).toDataURL("image/jpeg", 0.85));
  }, [cover, scene, backdrop]);
  const make = () => renderCoverMockup(scene, cover!, backdrop);
  return (
    <Modal title="Mockups" eyebrow="SEE IT FOR REAL" onClose={onClose} wide className="vm3-mockups">
      <div className="body">
        <figure>
          {preview ? <img src={preview} alt={`${scene.name} mockup`} /> : <span>Setting the scene…</span>}
        </figure>
        <section>
          <Select
            label="Artboard"
            showLabel
            value={board.id}
            options={doc.artboards.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={setBoardID}
          />
          <ColourField label="Backdrop" value={backdrop} onChange={setBackdrop} />
          <div className="scenes" data-arrows>
            {coverMockupScenes.map((one) => (
              <button type="button" key={one.id} aria-pressed={one === scene} onClick={() => setScene(one)}>
                <span>{thumbnails.get(one.id) && <img src={thumbnails.get(one.id)} alt="" />}</span>
                <b>{one.name}</b>
                <small>{one.note}</small>
              </button>
            ))}
          </div>
        </section>
      </div>
      <ProFooter>
        <small>
          {board.print?.kind === "cover-wrap"
            ? "Using your wrap's real front, spine and back."
            : "Tip: a print cover wrap gives books their real spine."}
        </small>
        <Button
          icon="download"
          disabled={of !== board.id}
          onClick={() => onDownload(make(), `${board.name} ${scene.name}`)}
        >
          Download PNG
        </Button>
        <Button
          kind="primary"
          icon="plus"
          disabled={of !== board.id}
          onClick={() => {
            onAdd(make(), `${scene.name} mockup`, board);
            onClose();
          }}
        >
          Add as artboard
        </Button>
      </ProFooter>
    </Modal>
  );
}
