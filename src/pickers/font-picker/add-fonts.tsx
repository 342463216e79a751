import { useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { Button, FileInput, TextField } from "../../kit/index.ts";
import { addFontFiles } from "../../render/text/fonts/computer-font-files.ts";
import {
  addComputerFontByName,
  canListComputerFonts,
  listComputerFonts,
} from "../../render/text/fonts/computer-fonts.ts";

interface AddFontsProps {
  /** Runs the work; the text it gives is told to the user, its failure shown. */
  readonly attempt: (work: () => unknown) => void;
  readonly onChoose: (family: string) => void;
  readonly onClearError: () => void;
}

const fontFiles = ".ttf,.otf,.woff,.woff2,font/ttf,font/otf,font/woff,font/woff2";

/** Three ways to more fonts: all of this computer's, one by its name, or from files. */
export function AddFonts({ attempt, onChoose, onClearError }: AddFontsProps) {
  const [naming, setNaming] = useState(false);
  const [name, setName] = useState("");
  const chooser = useRef<HTMLInputElement>(null);

  const listAll = async () => {
    const count = await listComputerFonts();
    return `Found ${counted(count, "font")} on this computer`;
  };
  const addByName = () => {
    const family = addComputerFontByName(name);
    onChoose(family);
    setName("");
    setNaming(false);
    return `${family} added from your computer`;
  };
  const addFiles = async (files: readonly File[]) => {
    const families = [...new Set(await addFontFiles(files))];
    if (!families[0]) return undefined;
    onChoose(families[0]);
    return `Added ${families.join(", ")}`;
  };

  return (
    <>
      <div className="vm3-font-ways">
        {canListComputerFonts() && (
          <Button kind="quiet" icon="folder" onClick={() => attempt(listAll)}>
            Use my computer's fonts
          </Button>
        )}
        <Button
          kind="quiet"
          icon="plus"
          aria-expanded={naming}
          onClick={() => {
            setNaming(!naming);
            onClearError();
          }}
        >
          Add by name
        </Button>
        <Button kind="quiet" icon="upload" onClick={() => chooser.current!.click()}>
          Font file
        </Button>
        <FileInput
          ref={chooser}
          hidden
          multiple
          accept={fontFiles}
          onFiles={(files) => attempt(() => addFiles(files))}
        />
      </div>
      {naming && (
        <form
          className="vm3-font-name"
          onSubmit={(event) => {
            event.preventDefault();
            attempt(addByName);
          }}
        >
          <TextField
            autoFocus
            label="Installed font name"
            placeholder="e.g. Baskerville"
            value={name}
            onChange={setName}
          />
          <Button kind="quiet" submit>
            Add
          </Button>
        </form>
      )}
    </>
  );
}
