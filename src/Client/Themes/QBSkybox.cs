using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>Sets the sky of a world without a theme, while its links allow it.</summary>
[Kind(WorldObjectType.Skybox)]
public sealed class QBSkybox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    InteractionFlags? flags;

    protected override bool HasVisualsInPlaymode => false;

    internal SkySetting Setting => GetSetting<float[]>("color") is [var red, var green, var blue, ..]
        ? new(new(red, green, blue), GetSetting<float>("sunAngle"), GetSetting<float>("fogDensity"))
        : throw new InvalidDataException($"{this} has no color");

    /// <summary>If false, a theme controls the sky, and builders can only remove the cube.</summary>
    internal bool IsUsed
    {
        set => InteractionFlags = value ? flags ??= InteractionFlags : InteractionFlags.Selectable;
    }

    public override void Initialize()
    {
        base.Initialize();
        flags = InteractionFlags;
        SetupCulling(SceneObject, 2);
        QBGameControllerBase.SkyboxManager.OrNull()?.Add(this);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        Refresh();
    }

    public override void OnInputStateChanged() => Refresh();

    public override void Destroy()
    {
        QBGameControllerBase.SkyboxManager.OrNull()?.Remove(this);
        base.Destroy();
    }

    static void Refresh() => QBGameControllerBase.SkyboxManager.OrNull()?.Refresh();
}
