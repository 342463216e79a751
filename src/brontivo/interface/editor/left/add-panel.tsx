/*
 * Shows the library as a search field, buttons for the groups and a card for each item found.
 * Search text and group are the state of the panel, and findItems turns the two into the list. A
 * click on a card adds its item to the scene at once, while a drag hands the item to carry until
 * it ends. Cards begin with a picture that is ready, or ask for one and show an icon until it
 * comes.
 */
import { memo, useEffect, useState } from "react";
import { Icon, type IconName, TextField } from "../../../../kit/index.ts";
import { addItem, lightKind } from "../adding/add-item.ts";
import { carry } from "../adding/carry.ts";
import {
  findItems,
  type LibraryAction,
  type LibraryGroup,
  type LibraryItem,
  libraryCatalogue,
  libraryGroups,
} from "../adding/catalogue.ts";
import { askForPicture, readyPicture, roomPicture } from "../adding/item-pictures.ts";
import { useEditor } from "../context.ts";
import "./add-panel.css";

/**
 * Worked out once, when the module loads. A group without items gets no button, as it would open
 * an empty list.
 */
const filled = libraryGroups.filter(({ name }) => libraryCatalogue.some((item) => item.group === name));

/** All that can be put into a scene */
export function AddPanel() {
  const editor = useEditor();
  const [search, setSearch] = useState("");
  // Kept while one searches, so clearing the field brings the buttons back with the same group
  // pressed.
  const [group, setGroup] = useState<LibraryGroup>("Characters");
  const items = findItems(search, group);
  return (
    <div className="bv-library">
      <TextField
        className="bv-search"
        type="search"
        icon="search"
        label="Search everything"
        placeholder="Search everything"
        value={search}
        onChange={setSearch}
      />
      {!search && (
        <div className="bv-groups" data-arrows>
          {filled.map(({ name, icon }) => (
            <button
              type="button"
              key={name}
              className={name === group ? "on" : ""}
              aria-pressed={name === group}
              onClick={() => setGroup(name)}
            >
              <Icon name={icon} size={14} />
              <span>{name}</span>
            </button>
          ))}
        </div>
      )}
      {/* Other items begin at their top. */}
      <div key={search || group} className="bv-items vm3-scroller" data-arrows>
        {items.map((item) => (
          <ItemCard key={item.key} item={item} onAdd={() => addItem(editor, item)} />
        ))}
        {!items.length && <p>Nothing matches “{search}”.</p>}
      </div>
    </div>
  );
}

interface ItemCardProps {
  readonly item: LibraryItem;
  readonly onAdd: () => void;
}

function ItemCard({ item, onAdd }: ItemCardProps) {
  const { key, name, hint } = item;
  // An item with nothing to make, no effect and no kind of light can be clicked but not dragged.
  const canCarry = Boolean(item.make || item.effect || lightKind(item));
  return (
    <button
      type="button"
      className="bv-item"
      title={hint ? `${name} — ${hint}` : `Add ${name}`}
      draggable={canCarry}
      onClick={onAdd}
      onDragStart={(event) => {
        // During a drag the browser shows a page the types of this data but not its values, so the
        // item itself goes through carry. It is taken back when the drag ends, dropped or not.
        event.dataTransfer.setData("text/x-bv-item", key);
        event.dataTransfer.effectAllowed = "copy";
        carry(item);
      }}
      onDragEnd={() => carry(null)}
    >
      <ItemPicture item={item} />
      <b>{name}</b>
    </button>
  );
}

/**
 * The type asks for an icon for each action, so a new action doesn't compile until it has one
 * here.
 */
const actionIcons: Readonly<Record<LibraryAction, IconName>> = {
  camera: "camera",
  picture: "image",
  path: "route",
  sun: "bulb",
  lamp: "bulb",
  spotlight: "bulb",
  walkway: "route",
};

const ItemPicture = memo(({ item }: { readonly item: LibraryItem }) => {
  // Looked up once for each mounted card. Cards are keyed by their item, so another item starts
  // with a lookup of its own.
  const [picture, setPicture] = useState(() => (item.room ? roomPicture(item.room) : readyPicture(item.key)));
  useEffect(() => {
    if (picture || !(item.make || item.effect)) return;
    // What askForPicture gives back is the cleanup of the effect: React calls it when the card
    // goes away, and also once the picture has come, since that is a dependency.
    return askForPicture(item, setPicture);
  }, [item, picture]);
  if (picture) return <span className="bv-thumb" style={{ backgroundImage: `url(${picture})` }} />;
  return (
    <span className="bv-thumb">
      <Icon name={item.room ? "home" : item.action ? actionIcons[item.action] : "cube"} size={22} />
    </span>
  );
});
