using Pavuro.Client.GameModes;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Creates copies of an avatar for previews. They have the same look, but their own animation, and ignore the effects on the original.
/// </summary>
static class AvatarDouble
{
    /// <summary>Creates a copy without collisions and sound.</summary>
    /// <param name="isBare">Whether only the accessories are visible.</param>
    /// <param name="team">The team color that replaces the one of the original, if it wears any; None for the same color.</param>
    internal static QBBodyObject Of(QBBodyObject source, SceneObject? stage, bool isBare = false, QBTeam team = QBTeam.None)
    {
        var avatar = TemplatePool.Instance.FindTemplate(typeof(QBBody))!.Copy(stage).Get<QBBodyObject>()!;
        foreach (var collider in avatar.Object.GetAllBelow<Collider>(includeInactive: true))
            collider.Enabled = false;
        var bones = source.BodyData.PartBones;
        foreach (var filter in isBare ? [] : source.AvatarBlinker.MeshFilters)
            if (filter != null && BoneOf(filter, bones) is { } bone)
                Copy(filter, bone, avatar.BodyData.PartBones[Array.IndexOf(bones, bone)].Object, team);
        avatar.Accessories.Wear(source.Accessories.Worn);
        var shadow = avatar.AvatarBlobShadowController;
        shadow.Enabled = false;
        shadow.BlobProjector.Material.Color = Color.Black.WithAlpha(0.45f);
        shadow.BlobProjector.Enabled = !isBare;
        return avatar;
    }

    /// <summary>Creates a copy of an arm that points along z, starting at the shoulder.</summary>
    internal static SceneObject ArmOf(QBBodyObject source, bool isLeft)
    {
        var bone = source.BodyData.GetPartBone(isLeft ? BodyData.PartIndex.LArm : BodyData.PartIndex.RArm);
        // Arms are aligned with the x axis of their bones, the left one in the opposite direction.
        var turned = SceneObject.Create("Bone");
        turned.Transform.LocalRotation = Rotations.Look(Vector3.UnitY, isLeft ? -Vector3.UnitX : Vector3.UnitX);
        foreach (var filter in source.AvatarBlinker.MeshFilters)
            if (filter != null && BoneOf(filter, source.BodyData.PartBones) == bone)
                Copy(filter, bone, turned, QBTeam.None);
        var arm = SceneObject.Create("Arm");
        turned.SetParent(arm, keepWorldPose: false);
        return arm;
    }

    static Transform? BoneOf(MeshFilter part, Transform[] bones)
    {
        var bone = part.Transform;
        while (bone is not null && !bones.Contains(bone))
            bone = bone.Parent;
        return bone;
    }

    static void Copy(MeshFilter part, Transform bone, SceneObject to, QBTeam team)
    {
        var (shown, copy) = (part.Transform, SceneObject.Create(part.Object.Name, to));
        copy.Transform.LocalPosition = bone.ToLocal(shown.Position);
        copy.Transform.LocalRotation = Quaternion.Conjugate(bone.Rotation) * shown.Rotation;
        copy.Transform.LocalScale = shown.Scale / bone.Scale;
        copy.Add(new MeshFilter { Mesh = part.Mesh });
        // The copy has the team's color, but not the original's transparency.
        var loader = MaterialLoader.Current!;
        copy.Add(new MeshRenderer { SharedMaterial =
            part.Get<MeshRenderer>()?.SharedMaterial.OrNull() is { } own && MaterialLoader.ColorOf(own) is { } color
                ? loader.GetClothes(team == QBTeam.None ? color : Styles.GetTeamColor(team, dark: false), MaterialLoader.ShowsSkin(own))
                : loader.CubeModelMaterial });
    }
}
