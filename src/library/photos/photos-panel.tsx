import { useEffect } from "react";
import { desktop } from "../../bridge/desktop.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { Button, TextField, useSlice } from "../../kit/index.ts";
import { photoSuggestions } from "../../render/library-art/catalog/browse.ts";
import { account } from "../../service/account.ts";
import type { PexelsPhoto } from "../../service/api/records.ts";
import { serviceURL } from "../../service/api/request.ts";
import { elementsView, look } from "../elements/view.ts";
import { LibraryPanel } from "../library-panel.tsx";
import { ServiceFailure } from "../service-failure.tsx";
import { photoSearch, searchPhotos, stopPhotoSearch } from "./photo-search.ts";
import { placePhoto, rememberPhoto } from "./place-photo.ts";
import "./photos-panel.css";

/** Milliseconds in which further letters may come */
const settling = 500;
const provider = "https://www.pexels.com/";

/** Stock photos, found by way of the service */
export function PhotosPanel() {
  const search = useSlice(elementsView, (view) => view.search);
  const signedIn = useSlice(account, (state) => state.signedIn);
  const { photos, page, more, loading, failure } = useSlice(photoSearch, (state) => state);
  // biome-ignore lint/correctness/useExhaustiveDependencies: who has just signed in can search
  useEffect(() => {
    // The first photos of all come at once.
    const wait = setTimeout(() => void searchPhotos(search), photoSearch.get().photos.length ? settling : 0);
    return () => {
      clearTimeout(wait);
      stopPhotoSearch();
    };
  }, [search, signedIn]);
  return (
    <LibraryPanel
      title="Photos from Pexels"
      icon="image"
      head={
        <TextField
          icon="search"
          label="Search photos"
          placeholder="Search Pexels photos"
          value={search}
          onChange={(text) => look({ search: text })}
        />
      }
    >
      {search === "" && (
        <div className="vm3-photo-words" data-arrows>
          {photoSuggestions.map((word) => (
            <button type="button" key={word} onClick={() => look({ search: word })}>
              {word}
            </button>
          ))}
        </div>
      )}
      <p>
        Photos provided by{" "}
        <button
          type="button"
          className="link"
          role="link"
          onClick={() => void desktop().openExternal(provider)}
        >
          Pexels
        </button>
        . Credits are added to your export for you.
      </p>
      {failure && (
        <ServiceFailure
          title="Pexels isn't answering"
          failure={failure}
          onRetry={() => void searchPhotos(search)}
        />
      )}
      <div className="vm3-photos" data-arrows>
        {inColumns(photos).map((column, index) => (
          <div key={index}>
            {column.map((photo) => (
              <Photo key={photo.id} photo={photo} />
            ))}
          </div>
        ))}
      </div>
      {loading && <p>Finding photos…</p>}
      {more && !loading && <Button onClick={() => void searchPhotos(search, page + 1)}>Load more</Button>}
    </LibraryPanel>
  );
}

/** Two columns of like height, in reading order */
function inColumns(photos: readonly PexelsPhoto[]): readonly (readonly PexelsPhoto[])[] {
  const columns: PexelsPhoto[][] = [[], []];
  const heights = [0, 0];
  for (const photo of photos) {
    const shorter = heights[1] < heights[0] ? 1 : 0;
    columns[shorter].push(photo);
    heights[shorter] += photo.height / photo.width + 0.2;
  }
  return columns;
}

function Photo({ photo }: { readonly photo: PexelsPhoto }) {
  const editor = useEditor();
  const { alt, photographer, previewURL, width, height } = photo;
  const place = () => {
    rememberPhoto(photo);
    void placePhoto(editor, photo);
  };
  return (
    <button type="button" title={`${alt} — ${photographer}`} onClick={place}>
      <img
        src={serviceURL(previewURL)}
        crossOrigin="use-credentials"
        alt={alt}
        loading="lazy"
        decoding="async"
        draggable={false}
        style={{ aspectRatio: `${width} / ${height}` }}
      />
      <span>{photographer}</span>
    </button>
  );
}
