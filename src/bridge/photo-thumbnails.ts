/** The shelf of the studio's library where the host keeps small pictures of photos */
export const thumbnailShelf = "photo-thumbnails";

/** Where the page's own server hands one out. It never changes. */
export const thumbnailAddress = (id: string): string => `/${thumbnailShelf}/${id}`;
