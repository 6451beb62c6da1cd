using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Says whether a thing of the game can be taken now, and shows it.</summary>
public sealed class WorldObjectEnableController : Component
{
    [Setting] EnableState enableState = EnableState.Enable;

    /// <summary>Changes the look of the models; without one only the state changes.</summary>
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

/// <summary>Whether a thing can be taken, and what is seen of it when it can't.</summary>
public enum EnableState
{
    DisableAndHide = 0,
    DisableAndGreyOut = 1,
    Enable = 2,
}

/// <summary>Hides the models of a thing that can't be taken now, or shows them in grey.</summary>
public sealed class GreyOutObjectScript : Component
{
    [OutlivesSessions("Is empty but for the time of a call.")]
    static readonly List<Renderer> renderers = [];

    /// <summary>What the models are drawn with while they are greyed out.</summary>
    public required Material GreyMaterial { get; set; }

    /// <summary>The same for cube models, unless they turn grey like everything else.</summary>
    public Material? GreyCubeMaterial { get; set; }

    /// <summary>Off: what is greyed out throws no shade.</summary>
    public bool KeepsShade { get; set; } = true;

    /// <summary>The model; everything below the script's own object, unless it is set.</summary>
    public SceneObject? PickupObject { get; set; }

    bool isVisible = true, isGrey;

    /// <summary>As long as somebody looks, it is there as if it could be taken.</summary>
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

    /// <summary>The first time that they turn grey the game would halt, where the processor draws.</summary>
    public void Prepare()
    {
        (PickupObject.OrNone() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            Graphics.Prepare(renderer, GreyOf(renderer));
        renderers.Clear();
    }

    public void Hide() => Show(false, grey: false);

    public void GreyOut() => Show(true, grey: true);

    public void GreyIn() => Show(true, grey: false);

    void Show(bool visible, bool grey)
    {
        (PickupObject.OrNone() ?? Object).CollectBelow(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            // Who only turns grey may be out of sight for another reason.
            if (visible != isVisible)
                renderer.Enabled = visible;
            renderer.Disguise = grey ? GreyOf(renderer) : null;
            if (!KeepsShade)
                renderer.Shadows = grey ? ShadowMode.Off : ShadowMode.CastAndReceive;
        }
        renderers.Clear();
        (isVisible, isGrey) = (visible, grey);
    }

    Material? GreyOf(Renderer renderer) =>
        renderer.SharedMaterial.OrNone()?.Shader == MaterialLoader.CubeShader ? GreyCubeMaterial.OrNone() ?? GreyMaterial : GreyMaterial;
}
