/*
 * Passes one library down through React's context and lets components follow parts of its state.
 */
import { createContext, useContext } from "react";
import { useSlice } from "../../kit/index.ts";
import type { Library, LibraryState } from "./library.ts";

export const LibraryContext = createContext<Library | null>(null);

export function useLibrary(): Library {
  // Null means that no provider stands above; throwing here spares callers the check.
  const library = useContext(LibraryContext);
  if (!library) throw new Error("This component belongs inside the Darkroom.");
  return library;
}

/** Draws the component again only when the picked value changes. */
export const useLibraryState = <Slice>(pick: (state: LibraryState) => Slice): Slice =>
  useSlice(useLibrary().state, pick);
