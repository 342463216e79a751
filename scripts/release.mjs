// Announces a release to the studios that are out there: npm run release -- INSTALLER --version 1.5.0 [--win | --mac] [--arm64] [--beta] [--page ADDRESS] [--key FILE] [--out FOLDER] [--serve]
// The private key stays with whoever makes releases; without the file a new pair is made there.
import { createHash, createPrivateKey, createPublicKey, generateKeyPairSync, sign } from "node:crypto";
import {
  copyFileSync,
  createReadStream,
  existsSync,
  mkdirSync,
  readFileSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { createServer } from "node:http";
import { basename, join, normalize, sep } from "node:path";
import { fileURLToPath } from "node:url";
import { parseArgs } from "node:util";
import { runnerImport } from "vite";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    version: { type: "string" },
    mac: { type: "boolean", default: false },
    win: { type: "boolean", default: false },
    arm64: { type: "boolean", default: false },
    beta: { type: "boolean", default: false },
    page: { type: "string" },
    key: { type: "string", default: "pictures/release-key.pem" },
    out: { type: "string", default: "pictures/feed" },
    serve: { type: "boolean", default: false },
  },
});
const [installer] = positionals;
const { version, out } = values;
if (!installer || !version) {
  console.error("Name the installer and its version: npm run release -- INSTALLER --version 1.5.0");
  process.exit(1);
}
const notesFile = `public/notes/${version}.txt`;
const notes = existsSync(notesFile)
  ? readFileSync(notesFile, "utf8")
      .split("\n")
      .filter((line) => line.trim())
  : [];
if (!notes.length) console.error(`${notesFile} is missing, so this release says nothing about itself.`);

mkdirSync(join(out, version), { recursive: true });
// A key that exists is never overwritten: studios that hold its public half could not verify
// releases signed with another. Only the private half is stored, as the public one can be derived
// from it each time.
if (!existsSync(values.key)) {
  const { privateKey } = generateKeyPairSync("ed25519");
  writeFileSync(values.key, privateKey.export({ type: "pkcs8", format: "pem" }), { mode: 0o600 });
  console.log(`A new private key lies in ${values.key}. Keep it out of the project.`);
}
const privateKey = createPrivateKey(readFileSync(values.key));
const publicKey = createPublicKey(privateKey).export({ type: "spki", format: "pem" });

const name = basename(installer);
/**
 * Size, hash and block map all come from these same bytes, so they agree with one another.
 */
const content = readFileSync(installer);
const { module } = await runnerImport(
  fileURLToPath(new URL("../src/host/updates/block-map.ts", import.meta.url)),
);
const map = module.writeBlockMap(content);

copyFileSync(installer, join(out, name));
// Later releases find the blocks of this one under its version.
for (const file of [`${name}.blockmap`, `${version}/${name}.blockmap`]) writeFileSync(join(out, file), map);

const system = values.mac ? "mac" : "win";
const file = {
  [system === "mac" ? "zip" : "exe"]: name,
  blockmap: `${name}.blockmap`,
  size: content.length,
  sha256: createHash("sha256").update(content).digest("hex"),
};
/**
 * Adds this installer to what the manifest already says of the same version. If 1.5.0 was
 * announced for Windows and now comes with --mac, "win" stays and "mac" joins it; x64 and arm64
 * join each other in the same way. A manifest of a different version is not merged, so its files
 * and page drop out.
 */
const announce = (path) => {
  const known = existsSync(path) ? JSON.parse(readFileSync(path, "utf8")) : {};
  const others = known.version === version ? known : {};
  const manifest = JSON.stringify(
    {
      ...others,
      ...{ version, notes, date: new Date().toISOString().slice(0, 10), page: values.page ?? others.page },
      [system]: { ...others[system], [values.arm64 ? "arm64" : "x64"]: file },
    },
    null,
    2,
  );
  writeFileSync(path, manifest);
  // The signature covers the exact bytes written above, so even a change of spacing in the
  // manifest would break it. The algorithm is null because Ed25519 brings its own hashing.
  writeFileSync(`${path}.sig`, sign(null, Buffer.from(manifest), privateKey).toString("base64"));
};
// The copy in the folder of the version remains when a later release replaces the one that names
// the newest.
announce(join(out, version, "manifest.json"));
announce(join(out, values.beta ? "beta.json" : "latest.json"));
console.log(
  `${version} is announced in ${out}. The studio trusts it by this key (src/host/updates/release-key.ts):\n${publicKey}`,
);

if (values.serve) {
  const server = createServer((request, response) => {
    // The address is decoded and normalized before the comparison, so that ".." steps are resolved
    // first; a path that ends up outside the folder gets a 404.
    const path = normalize(join(out, decodeURIComponent(new URL(request.url, "http://feed").pathname)));
    if (!path.startsWith(normalize(out) + sep) || !existsSync(path)) return response.writeHead(404).end();
    const { size } = statSync(path);
    const [, from, to] = /^bytes=(\d+)-(\d+)$/.exec(request.headers.range ?? "") ?? [];
    // Both ends of a range are inclusive, hence the + 1 in the length below. For a file of 50
    // bytes, "bytes=10-99" becomes 10 to 49, and 40 bytes are sent with status 206. A range
    // without an end does not match and brings the whole file with 200.
    const [start, end] = from === undefined ? [0, size - 1] : [Number(from), Math.min(Number(to), size - 1)];
    response.writeHead(from === undefined ? 200 : 206, { "content-length": end - start + 1 });
    createReadStream(path, { start, end }).pipe(response);
  });
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  server.listen(0, "127.0.0.1", () => {
    const { port } = server.address();
    console.log(
      `VEMBLE_UPDATE_BASE=http://127.0.0.1:${port} VEMBLE_UPDATE_AS=win32 VEMBLE_UPDATE_KEY="$(openssl pkey -in ${values.key} -pubout)" npm start`,
    );
  });
}
