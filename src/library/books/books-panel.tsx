/*
 * Shows the signed-in user's shelves as a searchable list and hands a pressed book to bookAction.
 * The books come from the shelves store, which readShelves fills on opening, on a change of
 * account and whenever the window gets the focus. While choosingBook is set, each book offers one
 * linking button in place of the buttons that lay something onto the page.
 */
import { useEffect, useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { Icon, type IconName, TextField, useSlice } from "../../kit/index.ts";
import { account } from "../../service/account.ts";
import type { ShelfBook } from "../../service/api/records.ts";
import { serviceURL } from "../../service/api/request.ts";
import { LibraryPanel } from "../library-panel.tsx";
import { ServiceFailure } from "../service-failure.tsx";
import { type BookAction, bookAction } from "./book-actions.ts";
import { choosingBook, readShelves, shelves } from "./shelves.ts";
import "./books-panel.css";

/**
 * Applied after the search, so a book past the 120th can't be seen in the full list but turns up
 * once the search narrows it.
 */
const mostShown = 120;

/**
 * The action goes to bookAction unchanged, and also serves as the button's key, so it must differ
 * within a list.
 */
interface BookButton {
  readonly action: BookAction;
  readonly label: string;
  readonly title?: string;
  readonly icon?: IconName;
}

const laying: readonly BookButton[] = [
  { action: "cover", label: "Cover", icon: "plus" },
  {
    action: "block-cover",
    label: "Book block",
    title: "Cover, title and author that update together",
    icon: "plus",
  },
  { action: "block-review", label: "Review block", icon: "plus" },
  { action: "block-countdown", label: "Countdown", icon: "plus" },
];
const linking: readonly BookButton[] = [{ action: "bind", label: "Use this book" }];

/** The user's own books: their covers, and blocks that follow them. */
export function BooksPanel() {
  // A failure comes only when there are no books to show: a later read that fails leaves the list
  // as it is.
  const { books, failure } = useSlice(shelves, (state) => state);
  const handle = useSlice(account, (state) => state.handle);
  const choosing = useSlice(choosingBook, (state) => state);
  const [search, setSearch] = useState("");
  // biome-ignore lint/correctness/useExhaustiveDependencies: somebody else has other books
  useEffect(() => {
    // Without an argument the books stay on show while they are read again. The retry button
    // passes true, which empties the store first and brings back the opening line.
    const read = () => void readShelves();
    read();
    // Books are put onto the shelves elsewhere.
    window.addEventListener("focus", read);
    return () => window.removeEventListener("focus", read);
  }, [handle]);
  // Does nothing on opening; its cleanup ends the choosing when the panel goes away. Otherwise the
  // next visit would still offer to link instead of to lay in.
  useEffect(() => () => choosingBook.set(false), []);
  const word = search.trim().toLowerCase();
  // Title and author are searched as one text, so "salt a" finds "Salt" by "A". An empty search is
  // part of every text and keeps all the books.
  const found = (books ?? []).filter(({ title, author }) =>
    `${title} ${author}`.toLowerCase().includes(word),
  );
  return (
    <LibraryPanel
      title="Your books"
      icon="book"
      head={
        <>
          <TextField
            icon="search"
            label="Find a book"
            placeholder="Find a book on your shelves"
            value={search}
            onChange={setSearch}
          />
          {choosing && <b>Pick the book for the linked layer.</b>}
        </>
      }
    >
      {failure && (
        <ServiceFailure
          title="Your shelves couldn't be opened"
          failure={failure}
          onRetry={() => void readShelves(true)}
        />
      )}
      {!failure && !books && <p>Opening your shelves…</p>}
      {books?.length === 0 && (
        <div className="vm3-library-empty">
          <Icon name="book" size={24} />
          <b>Your shelves are empty</b>
          <p>Add books in Plimsa Library, then come back.</p>
        </div>
      )}
      {books && books.length > 0 && !found.length && <p>Nothing matches that search.</p>}
      <ul className="vm3-books" data-arrows>
        {found.slice(0, mostShown).map((book) => (
          <Book key={book.id} book={book} buttons={choosing ? linking : laying} />
        ))}
      </ul>
    </LibraryPanel>
  );
}

function Book({ book, buttons }: { readonly book: ShelfBook; readonly buttons: readonly BookButton[] }) {
  const editor = useEditor();
  const { title, author, coverURL } = book;
  // Without an address the first letter of the title stands where the cover would be.
  const cover = serviceURL(coverURL);
  return (
    <li>
      {cover ? (
        <img src={cover} crossOrigin="use-credentials" alt="" loading="lazy" decoding="async" />
      ) : (
        <i>{title.charAt(0)}</i>
      )}
      <div>
        <b>{title}</b>
        <span>{author}</span>
        <nav aria-label={title}>
          {buttons.map(({ action, label, title: hint, icon }) => (
            <button
              type="button"
              key={action}
              title={hint}
              onClick={() => void bookAction(editor, book, action)}
            >
              {icon && <Icon name={icon} size={14} />}
              {label}
            </button>
          ))}
        </nav>
      </div>
    </li>
  );
}
