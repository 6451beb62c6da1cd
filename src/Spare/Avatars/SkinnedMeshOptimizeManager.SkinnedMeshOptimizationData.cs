/*
 * Lets the manager ask whether an avatar is visible and how far away it is, then switch it between
 * animation and static copies.
 */
namespace Pavuro.Spare;

public sealed partial class SkinnedMeshOptimizeManager
{
    /// <summary>The animated parts of an avatar, and their static copies at the same positions.</summary>
    public readonly record struct SkinnedMeshOptimizationData(List<SkinnedRenderer> SkinnedMesh, List<MeshRenderer> Mesh)
    {
        internal bool IsVisible => SkinnedMesh.Exists(part => part.IsVisible) || Mesh.Exists(part => part.IsVisible);

        /// <summary>
        /// Measured from the first animated part, so that list must not be empty; squares suffice
        /// for comparing.
        /// </summary>
        internal float SquaredDistanceTo(Vector3 place) => Vector3.DistanceSquared(SkinnedMesh[0].Transform.Position, place);

        internal void Show(bool moving)
        {
            foreach (var part in SkinnedMesh)
                part.Enabled = moving;
            foreach (var part in Mesh)
                part.Enabled = !moving;
        }
    }
}
