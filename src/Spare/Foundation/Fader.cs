/*
 * Switches the renderer's material to FadeShader while the factor is below 1, and otherwise back
 * to the shader remembered in OnCreate, which must therefore run before Fade.
 */
namespace Pavuro.Spare;

/// <summary>Makes a single renderer transparent with another shader.</summary>
public sealed class Fader : Component
{
    Renderer fading = null!;
    Shader normalShader = null!;
    bool faded;

    public required Shader FadeShader { get; set; }

    /// <param name="factor">From 0 (invisible) to 1.</param>
    public void Fade(float factor)
    {
        bool fades = factor < 1;
        // Logs only when crossing between opaque and faded, not at each step.
        if (fades != faded)
            Log.Info($"Faded {faded} factor {factor}");
        var material = fading.Material;
        material.Shader = fades ? FadeShader : normalShader;
        material.Color = material.Color with { A = fades ? factor : 1 };
        faded = fades;
    }

    protected override void OnCreate()
    {
        fading = Get<Renderer>()!;
        normalShader = fading.Material.Shader;
    }
}
