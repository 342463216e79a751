/**
 * The body of an answer. Where the disk has only a few gigabytes left, the browser refuses larger ones as blobs, and
 * they come by way of the page's memory, which takes longer. The address must give them a second time.
 */
export const blobOf = (answer: Response): Promise<Blob> =>
  answer.blob().catch(async () => {
    const again = await fetch(answer.url);
    if (!again.ok) throw new Error("The file couldn't be read to its end.");
    return new Blob([await again.arrayBuffer()], { type: again.headers.get("content-type") ?? "" });
  });
