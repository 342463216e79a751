/*
 * Lists the designer's presets by group, each as a tile with a picture of its sound. A click
 * synthesises the sound and lays it into the film, and a link in the hint leads to the page where
 * sounds are shaped.
 */
import { Icon } from "../../../../kit/index.ts";
import { soundDesignerPresets } from "../../../engine/sound/designer/presets.ts";
import { useKivo } from "../../editor/context.ts";
import { LookPicture } from "../look-pictures/look-picture.tsx";
import { groupsOf, Tile, TileGroup } from "../tiles.tsx";
import { addGeneratedSound } from "./add-sound.ts";

/**
 * Only the preset's id is passed on, so controls and landing frame take their defaults, worked out
 * at each click. The promise can be dropped, as a failed writing is reported by addGeneratedSound
 * itself.
 */
export function SoundsBin() {
  const editor = useKivo();
  return (
    <div className="bin vm3-scroller">
      <p className="hint">
        Every sound is synthesised fresh — no samples, nothing to license. Click to add at the playhead. Shape
        them in{" "}
        <button type="button" onClick={() => editor.state.patch({ page: "audio" })}>
          Audio → Sound designer
        </button>
        .
      </p>
      {groupsOf(soundDesignerPresets).map(([group, sounds]) => (
        <TileGroup key={group} name={group}>
          {sounds.map(({ id, name }) => (
            <Tile
              key={id}
              name={name}
              title={`Add a ${name.toLowerCase()} at the playhead`}
              onClick={() => void addGeneratedSound(editor, id)}
            >
              <LookPicture kind="sound" id={id}>
                <Icon name="sound" size={20} />
              </LookPicture>
            </Tile>
          ))}
        </TileGroup>
      ))}
    </div>
  );
}
