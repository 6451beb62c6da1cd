using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Deactivates a moving avatar or creature while it is out of view. Can be switched on and off.</summary>
public sealed class DynamicCullingHandler(float cullingRadius)
{
    CullingSubscriberDynamic? cullingSubscriberDynamic;

    public void ActivateCulling(SceneObject sceneObject)
    {
        Log.Info("Activating Culling");
        DeActivateCulling();
        cullingSubscriberDynamic = new(cullingRadius, CullingApiWrapper.DynamicObjectsDistanceBand, sceneObject);
    }

    public void DeActivateCulling()
    {
        cullingSubscriberDynamic?.Destroy();
        cullingSubscriberDynamic = null;
    }

    /// <summary>Handles the object's scale event.</summary>
    public void UpdateCullingRadius(object? sender, ScaleChangedEventArgs change) =>
        cullingSubscriberDynamic?.SetCullingRadius(cullingRadius * change.NewScale.Y);
}
