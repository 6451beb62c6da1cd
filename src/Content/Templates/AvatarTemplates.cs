using Pavuro.Client.Avatar;
using Pavuro.Client.Foundation;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>The figures of players: their skeleton, and a friendly plain body for it.</summary>
static class AvatarTemplates
{
    static readonly int playerLayer = LayerUtil.GetLayerNumber(LayerFlags.Player);

    internal static void Fill(TemplatePool pool)
    {
        pool.QBLocalAvatarTemplate = Avatar("LocalAvatar");
        pool.QBRemoteAvatarTemplate = Avatar("RemoteAvatar");
        pool.QBAvatarLocalBuildModeTemplate = Avatar("LocalBuilder");
        pool.QBAvatarRemoteBuildModeTemplate = Avatar("RemoteBuilder");
        pool.QBPreviewAvatarTemplate = new("PreviewAvatar") { Layer = playerLayer };
        pool.QBBodyTemplate = Body();
        pool.QBAvatarSpawnRoleCreatorTemplate = RoleCreator();
    }

    static SceneObject Avatar(string name) => new(name) { Layer = playerLayer, Components = { new CapsuleCollider { Radius = 0.45f, Height = 1.9f, Center = new(0, 0.95f, 0) } } };

    static QBBodyObject Body()
    {
        var shadow = new SceneObject("Shadow")
        {
            Transform = { LocalPosition = new(0, 0.02f, 0), LocalScale = new(1.3f) },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = new("UnlitFade") { MainTexture = Assets.Texture("effects/blob-shadow"), Color = "#00000070" }, Shadows = ShadowMode.Off } },
        };
        var (bones, animation, figure) = (new BodyData(), new AnimationPlayer(), Figure.Create("#3B82F6"));
        bones.PartBones = [.. BodyData.PartNames.Select(name => figure.Find(name)!.Transform)];
        var (movement, blob, blinker) = (new BoneAnimation { AvatarAnimation = animation }, new AvatarBlobShadowController { BlobProjector = shadow.Get<MeshRenderer>()! }, new AvatarBlinker { BlinkMaterial = new("UnlitFade") });
        var body = Kit.Thing("Body", new QBBodyObject { BodyData = bones, BoneAnimation = movement, AvatarBlobShadowController = blob, AvatarBlinker = blinker }, Kit.Box(0.8f, 2, 0.6f, new(0, 1, 0)), figure, shadow);
        body.Object.With(bones, animation, movement, blob, blinker, new AudioSource { PlaysOnStart = false, SpatialBlend = 1, MaxDistance = 25 });
        body.Object.SetLayerBelow(playerLayer);
        return body;
    }

    static QBAvatarSpawnRoleCreatorObject RoleCreator()
    {
        var plate = Toy.Object("Plate", Form.Tube(Paint.White, 1, 0.12f).At(0, 0.08f));
        var tint = plate.Add(new SpawnRolePlateTintObject { MeshRenderer = plate.Get<MeshRenderer>()! });
        var (rim, anchor) = (Toy.Object("Rim", Form.Tube(Paint.Bark, 1.1f, 0.1f).At(0, 0.05f), Form.Ring(Paint.Gold, 1, 0.05f).At(0, 0.12f)), Kit.UseAnchor());
        return Kit.Thing("RoleCreator", new QBAvatarSpawnRoleCreatorObject { SpawnPlate = tint, UseInteractionRotator = anchor }, Kit.Box(2.2f, 0.2f, 2.2f, new(0, 0.1f, 0)), rim, plate, anchor);
    }
}
