using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Stores and shows whether an object can be picked up or used.</summary>
public sealed class WorldObjectEnableController : Component
{
    [Setting] EnableState enableState = EnableState.Enable;

    /// <summary>Changes the appearance of the models. Without it, only the state changes.</summary>
    public required GreyOutObjectScript GreyOutObjectScript { get; set; }

    public EnableState EnableState
    {
        get => enableState;
        set
        {
            if (enableState == value)
                return;
            enableState = value;
            switch (value)
            {
                case EnableState.DisableAndHide:
                    GreyOutObjectScript.Hide();
                    break;
                case EnableState.DisableAndGreyOut:
                    GreyOutObjectScript.GreyOut();
                    break;
                case EnableState.Enable:
                    GreyOutObjectScript.GreyIn();
                    break;
            }
        }
    }
}

/// <summary>Whether an object can be picked up or used, and how it looks if not.</summary>
public enum EnableState
{
    DisableAndHide = 0,
    DisableAndGreyOut = 1,
    Enable = 2,
}

/// <summary>Hides the models of an unavailable object, or shows them in gray.</summary>
public sealed class GreyOutObjectScript : Component
{
    [OutlivesSessions("Only contains elements during a call.")]
    static readonly List<Renderer> renderers = [];

    /// <summary>The material of grayed-out models.</summary>
    public required Material GrayMaterial { get; set; }

    /// <summary>Replaces <see cref="GrayMaterial"/> for cube models, if set.</summary>
    public Material? GrayCubeMaterial { get; set; }

    /// <summary>If false, grayed-out models cast no shadows.</summary>
    public bool KeepsShade { get; set; } = true;

    /// <summary>The model. By default everything below the script's own object.</summary>
    public SceneObject? PickupObject { get; set; }

    bool isVisible = true, isGray;

    /// <summary>Shows the object as available while the action runs.</summary>
    public void ShowWhole(Action look)
    {
        var (wasVisible, wasGray) = (isVisible, isGray);
        if (wasVisible && !wasGray)
        {
            look();
            return;
        }
        GreyIn();
        look();
        Show(wasVisible, wasGray);
    }

    /// <summary>
    /// Precompiles the gray variants. With software rendering, the game would otherwise stall when models first turn gray.
    /// </summary>
    public void Prepare()
    {
        (PickupObject.OrNull() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            Graphics.Prepare(renderer, GrayOf(renderer));
        renderers.Clear();
    }

    public void Hide() => Show(false, gray: false);

    public void GreyOut() => Show(true, gray: true);

    public void GreyIn() => Show(true, gray: false);

    void Show(bool visible, bool gray)
    {
        (PickupObject.OrNull() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            // When only the color changes, keep renderers disabled that are hidden for other reasons.
            if (visible != isVisible)
                renderer.Enabled = visible;
            renderer.OverrideMaterial = gray ? GrayOf(renderer) : null;
            if (!KeepsShade)
                renderer.Shadows = gray ? ShadowMode.Off : ShadowMode.CastAndReceive;
        }
        renderers.Clear();
        (isVisible, isGray) = (visible, gray);
    }

    Material? GrayOf(Renderer renderer) =>
        renderer.SharedMaterial.OrNull()?.Shader == MaterialLoader.CubeShader ? GrayCubeMaterial.OrNull() ?? GrayMaterial : GrayMaterial;
}
