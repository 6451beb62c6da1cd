using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The flying builder at this machine. So far he only looks about; flying is being built here.</summary>
[Kind(WorldObjectType.BuildModeAvatar, FigureOf.ThisPlayer)]
public sealed class QBBuildModeAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects) : QBBuildModeAvatar(data, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        // He sees through its eyes.
        foreach (var body in Children)
            body.SceneObject.SetActive(false);
        SetNetworkObject(true);
        var builder = SceneObject.Get<AvatarLocalBuildMode>();
        builder.OrNone()?.Initialize(this);
        builder.OrNone()?.Activate();
    }
}
