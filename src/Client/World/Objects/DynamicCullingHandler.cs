using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Lets a moving figure sleep while nobody sees it, as long as that is asked for.</summary>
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

    /// <summary>For the figure's own event.</summary>
    public void UpdateCullingRadius(object? sender, ScaleChangedEventArgs change) =>
        cullingSubscriberDynamic?.SetCullingRadius(cullingRadius * change.NewScale.Y);
}
