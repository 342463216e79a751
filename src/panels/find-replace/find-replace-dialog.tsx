/*
 * Finds text in the whole design, steps through the places found and replaces one or all of them.
 * The matches are derived from the document and the search settings, so edits made while the
 * dialog is open refresh them. The only position kept is an index together with a flag that tells
 * whether this match was already shown. Showing a match selects its layer and moves the view
 * there; replacing commits a new document and then works out where the search goes on.
 */
import { useMemo, useState } from "react";
import { counted } from "../../base/counted.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerRectPx, rotatedBounds } from "../../design/geometry.ts";
import {
  findTextMatches,
  matchBehind,
  replaceTextMatches,
  type TextMatch,
} from "../../design/text/find-text.ts";
import { Button, CheckBox, Modal, ProFooter, TextField } from "../../kit/index.ts";
import "./find-replace.css";

/**
 * Limits only the list on screen. With 350 matches, 200 are listed, while the count, Find next and
 * Replace all still take in all 350.
 */
const shownMatches = 200;

/** The match that is next, and whether it was already brought into sight */
const start = { place: 0, seen: false };

/**
 * Counts layers, not matches: three matches in one text give 1.
 */
const layersOf = (matches: readonly TextMatch[]) => new Set(matches.map(({ layer }) => layer.id)).size;

/** Searches the texts of all artboards, and changes one or all of the places found. */
export function FindReplaceDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const [text, setText] = useState("");
  const [replacement, setReplacement] = useState("");
  const [matchCase, setMatchCase] = useState(false);
  const [wholeWords, setWholeWords] = useState(false);
  const [{ place, seen }, setPlace] = useState(start);
  const search = useMemo(() => ({ text, matchCase, wholeWords }), [text, matchCase, wholeWords]);
  const matches = useMemo(() => findTextMatches(doc, search), [doc, search]);
  // The stored index can be too high once the document changes: 5 with three matches left becomes
  // 2. Without matches this is -1, so whatever uses it has to check for matches first.
  const current = Math.min(place, matches.length - 1);

  // The index must be that of an existing match. The flag is set here, so the following Find next
  // moves on.
  const show = (index: number) => {
    const { boardID, layer } = matches[index];
    const board = doc.artboards.find(({ id }) => id === boardID)!;
    setPlace({ place: index, seen: true });
    editor.setSel({ boardID, ids: [layer.id], board: false });
    editor.fitTo(rotatedBounds(layerRectPx(board, layer)));
  };
  // A match not yet shown is shown first instead of skipped. After that each call goes one further
  // and wraps: with three matches, 2 is followed by 3 % 3 = 0. An empty list would give NaN, so
  // the callers make sure there are matches.
  const next = () => show((current + (seen ? 1 : 0)) % matches.length);
  // The list must not be empty, as its last match decides where the search continues.
  const replace = (list: readonly TextMatch[]) => {
    editor.commit(replaceTextMatches(editor.history.doc, list, replacement));
    // Read back after the commit, because doc still holds the document of this render.
    const { doc: changed } = editor.history;
    const { layer, start: from } = list.at(-1)!;
    // Just past the new words: a single match at 10 replaced by "sea" gives 13. The match chosen
    // from there is marked as not seen, so Find next shows it before moving on.
    const behind = from + replacement.length;
    setPlace({
      place: matchBehind(changed, findTextMatches(changed, search), layer.id, behind),
      seen: false,
    });
    const where = list.length > 1 ? ` in ${counted(layersOf(list), "text layer")}` : "";
    editor.notify(`Replaced ${counted(list.length, "match", "matches")}${where}`);
  };

  return (
    <Modal
      title="Find and replace"
      eyebrow="EVERY ARTBOARD"
      onClose={onClose}
      className="vm3-find vm3-beside"
    >
      <div className="fields">
        <TextField
          data-focus
          label="Find"
          placeholder="Words to find"
          value={text}
          onChange={(words) => {
            setText(words);
            // Another search has other matches, so the old index means nothing; it begins again at
            // the first one, unseen.
            setPlace(start);
          }}
          onKeyDown={(event) => {
            // Enter acts as Find next. The check stands in for the disabled state that keeps the
            // button from running without matches.
            if (event.key !== "Enter" || !matches.length) return;
            event.preventDefault();
            next();
          }}
        />
        <TextField
          label="Replace with"
          placeholder="New words (blank deletes them)"
          value={replacement}
          onChange={setReplacement}
        />
      </div>
      <div className="options">
        <CheckBox
          label="Match case"
          checked={matchCase}
          onChange={(on) => {
            setMatchCase(on);
            setPlace(start);
          }}
        />
        <CheckBox
          label="Whole words"
          checked={wholeWords}
          onChange={(on) => {
            setWholeWords(on);
            setPlace(start);
          }}
        />
        <span role="status">
          {!text
            ? "Searches every text layer"
            : matches.length
              ? `${current + 1} of ${matches.length} · ${counted(layersOf(matches), "text layer")}`
              : "No matches"}
        </span>
      </div>
      {matches.length > 0 && (
        <ol className="matches" data-arrows>
          {matches.slice(0, shownMatches).map((match, index) => (
            <li key={`${match.layer.id} ${match.start}`}>
              <button
                type="button"
                aria-current={index === current ? "true" : undefined}
                onClick={() => show(index)}
              >
                <small>{`${match.boardName} · ${match.layer.name || "Text"}`}</small>
                <Snippet {...match} />
              </button>
            </li>
          ))}
        </ol>
      )}
      <ProFooter>
        <Button disabled={!matches.length} onClick={next}>
          Find next
        </Button>
        <Button disabled={!matches.length} onClick={() => replace([matches[current]])}>
          Replace
        </Button>
        <Button kind="primary" disabled={!matches.length} onClick={() => replace(matches)}>
          Replace all
        </Button>
      </ProFooter>
    </Modal>
  );
}

/** Letters of the text shown at each side of a match */
const surroundings = 24;

/**
 * Cuts the text to the match and up to 24 characters on either side. For a match from 10 to 14 in
 * a text of 100, it shows 0 to 38, with an ellipsis only at the end, where text was left out.
 */
function Snippet({ layer: { text = "" }, start, end }: TextMatch) {
  const from = Math.max(0, start - surroundings);
  const to = Math.min(text.length, end + surroundings);
  return (
    <span>
      {from > 0 && "…"}
      {text.slice(from, start)}
      <mark>{text.slice(start, end)}</mark>
      {text.slice(end, to)}
      {to < text.length && "…"}
    </span>
  );
}
