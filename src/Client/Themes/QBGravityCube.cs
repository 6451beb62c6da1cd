/*
 * Copies the cube's "gravity" setting to the global physics at initialization and on each data
 * update, and resets it when an initialized cube is destroyed.
 */
using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>Sets the gravity of the world.</summary>
[Kind(WorldObjectType.GravityCube)]
public sealed class QBGravityCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    bool pulls;

    protected override bool HasVisualsInPlaymode => false;

    public override void Initialize()
    {
        base.Initialize();
        // Set only here, so Destroy leaves the gravity alone for a cube that was never
        // initialized.
        pulls = true;
        OnDataUpdate();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        QBPhysics.Gravity = GetSetting<float>("gravity");
    }

    public override void Destroy()
    {
        // Previews don't change the gravity.
        if (pulls)
            QBPhysics.Reset();
        base.Destroy();
    }
}
