/** Plain buffers, so that shapes are made in workers as well and handed over without a copy */
export interface MeshData {
  /** Three numbers a point, in metres */
  readonly positions: Float32Array;
  readonly normals: Float32Array;
  /** Two numbers a point */
  readonly uvs: Float32Array;
  /** One number a point, multiplied with the colour of the material; 1 leaves it as it is. */
  readonly shades: Float32Array;
  /** Three a triangle, counter-clockwise seen from the side that the normals face */
  readonly indices: Uint32Array;
}

/** What every generator gives: a shape and the role that chooses its material. */
export interface MeshPiece<Role extends string = string> {
  readonly role: Role;
  readonly mesh: MeshData;
  /** A second role whose colour lies over the first: how much of it each point shows, from 0 to 1 */
  readonly over?: { readonly role: Role; readonly shares: Float32Array };
  /** For figures: the joints that it rides on, by name */
  readonly joints?: readonly string[];
  /**
   * For pieces on several joints: how much each point follows each of them, as many numbers a point as there are
   * joints, 1 together; the four largest count. Positions are then those of the pose in which the figure was built.
   */
  readonly weights?: Float32Array;
}
