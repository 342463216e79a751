import { decodeQR } from "qr/decode.js";
import { answerRequests } from "../../base/worker-pool.ts";

/** Milliseconds for further tries with a code that is hard to read */
const patience = 300;

answerRequests(({ data, width, height }: ImageData): string | null => {
  try {
    return decodeQR({ data, width, height }, { timeLimit: patience });
  } catch {
    return null;
  }
});
