import { useEffect, useState } from "react";
import type { PictureRef } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";

/** A picture of the store, as an element of the page */
export function UploadPicture({ src }: { readonly src: PictureRef }) {
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    let shown = true;
    pictures.url(src).then(
      (url) => shown && setAddress(url),
      () => undefined,
    );
    return () => {
      shown = false;
    };
  }, [src]);
  return (
    <img
      src={address}
      alt=""
      loading="lazy"
      decoding="async"
      draggable={false}
      // One that is scrolled to later: the store has forgotten the picture, and its address with it.
      onError={() => void pictures.url(src).then(setAddress, () => undefined)}
    />
  );
}
