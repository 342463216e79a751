import { answerRequests } from "../base/worker-pool.ts";

answerRequests(
  (file: Blob) => createImageBitmap(file),
  (picture) => [picture],
);
