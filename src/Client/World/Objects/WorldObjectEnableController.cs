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
    [OutlivesSessions("Is empty but for the time of a call.")]
    static readonly List<Renderer> renderers = [];

    /// <summary>The material of grayed-out models.</summary>
    public required Material GreyMaterial { get; set; }

    /// <summary>Replaces <see cref="GreyMaterial"/> for cube models, if set.</summary>
    public Material? GreyCubeMaterial { get; set; }

    /// <summary>If false, grayed-out models cast no shadows.</summary>
    public bool KeepsShade { get; set; } = true;

    /// <summary>The model. By default everything below the script's own object.</summary>
    public SceneObject? PickupObject { get; set; }

    bool isVisible = true, isGrey;

    /// <summary>Shows the object as available while the action runs.</summary>
    public void ShowWhole(Action look)
    {
        var (wasVisible, wasGrey) = (isVisible, isGrey);
        if (wasVisible && !wasGrey)
        {
            look();
            return;
        }
        GreyIn();
        look();
        Show(wasVisible, wasGrey);
    }

    /// <summary>
    /// Precompiles the gray variants. With software rendering, the game would otherwise stall when models first turn gray.
    /// </summary>
    public void Prepare()
    {
        (PickupObject.OrNull() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            Graphics.Prepare(renderer, GreyOf(renderer));
        renderers.Clear();
    }

    public void Hide() => Show(false, grey: false);

    public void GreyOut() => Show(true, grey: true);

    public void GreyIn() => Show(true, grey: false);

    void Show(bool visible, bool grey)
    {
        (PickupObject.OrNull() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            // When only the color changes, keep renderers disabled that are hidden for other reasons.
            if (visible != isVisible)
                renderer.Enabled = visible;
            renderer.OverrideMaterial = grey ? GreyOf(renderer) : null;
            if (!KeepsShade)
                renderer.Shadows = grey ? ShadowMode.Off : ShadowMode.CastAndReceive;
        }
        renderers.Clear();
        (isVisible, isGrey) = (visible, grey);
    }

    Material? GreyOf(Renderer renderer) =>
        renderer.SharedMaterial.OrNull()?.Shader == MaterialLoader.CubeShader ? GreyCubeMaterial.OrNull() ?? GreyMaterial : GreyMaterial;
}
