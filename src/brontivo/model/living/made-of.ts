/*
 * Merges meshes that share a role and a joint, so that each such pair ends up as one piece hung
 * wholly on that joint.
 */
import { AffineFrame } from "../mesh/frame.ts";
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import type { MeshPiece } from "../mesh-piece.ts";

/** Gathers solid shapes by what they are made of and where they hang. */
export class Gathering<Role extends string> {
  private readonly heaps = new Map<string, { role: Role; joint: string; mesh: MeshBuilder }>();

  add(role: Role, joint: string, mesh: MeshBuilder, frame = AffineFrame.identity): void {
    const key = `${role} ${joint}`;
    let heap = this.heaps.get(key);
    if (!heap) {
      // A heap gets a builder of its own, so later shapes don't pile up in the mesh that the
      // caller handed in.
      heap = { role, joint, mesh: new MeshBuilder() };
      this.heaps.set(key, heap);
    }
    heap.mesh.append(mesh, frame);
  }

  pieces(): MeshPiece<Role>[] {
    return [...this.heaps.values()]
      .filter(({ mesh }) => !mesh.isEmpty)
      .map(({ role, joint, mesh }) => ({ role, mesh: mesh.data(), joints: [joint] }));
  }
}
