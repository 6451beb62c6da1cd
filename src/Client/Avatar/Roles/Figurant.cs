/*
 * Builds the double from a fresh template body and hangs the source's meshes on its matching
 * bones, so that it can be animated apart from the source.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatar;

/// <summary>Somebody's double for a picture: looks like him and moves as it is told, whatever he does and whatever has befallen him.</summary>
static class Figurant
{
    /// <summary>Nobody can touch or hear it.</summary>
    internal static QBBodyObject Of(QBBodyObject source, SceneObject? stage)
    {
        var figure = TemplatePool.Instance.FindTemplate(typeof(QBBody))!.Copy(stage).Get<QBBodyObject>()!;
        foreach (var collider in figure.Object.GetAllBelow<Collider>(includeInactive: true))
            collider.Enabled = false;
        var bones = source.BodyData.PartBones;
        foreach (var filter in source.AvatarBlinker.MeshFilters)
        {
            if (filter == null)
                continue;
            var (shown, bone) = (filter.Transform, filter.Transform);
            // Climbs from the mesh to the nearest part bone, which may be the mesh's own
            // transform; a mesh under none is left out.
            while (bone is not null && !bones.Contains(bone))
                bone = bone.Parent;
            if (bone is null)
                continue;
            // Both bodies must list their part bones in the same order: a mesh under the source's
            // bone 3 goes under the figure's bone 3.
            var part = SceneObject.Create(filter.Object.Name, figure.BodyData.PartBones[Array.IndexOf(bones, bone)].Object);
            // Measured against the bone, so the source's present pose and place don't carry over:
            // scale 2 on a bone of scale 2 gives 1.
            part.Transform.LocalPosition = bone.ToLocal(shown.Position);
            part.Transform.LocalRotation = Quaternion.Conjugate(bone.Rotation) * shown.Rotation;
            part.Transform.LocalScale = shown.Scale / bone.Scale;
            part.Add(new MeshFilter { Mesh = filter.Mesh });
            part.Add(new MeshRenderer { SharedMaterial = MaterialLoader.Current!.CubeModelMaterial });
        }
        var shadow = figure.AvatarBlobShadowController;
        shadow.Enabled = false;
        shadow.ScaleShadow(1);
        shadow.BlobProjector.Material.Color = Color.Black.WithAlpha(0.45f);
        shadow.BlobProjector.Enabled = true;
        return figure;
    }
}
