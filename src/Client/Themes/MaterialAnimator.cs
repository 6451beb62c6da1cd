using Pavuro.Cubes;

namespace Pavuro.Client.Themes;

/// <summary>Animates the textures of a material, for all objects that use it.</summary>
public abstract class MaterialAnimator : Component
{
    /// <summary>By default, the material of cube models.</summary>
    public Material? TargetMaterial { get; set; }

    protected override void Start()
    {
        if (TargetMaterial == null)
            TargetMaterial = MaterialLoader.Current!.CubeModelMaterial;
    }
}

/// <summary>Moves two layers of noise over each other.</summary>
public sealed class LavaAnimator : MaterialAnimator
{
    const string LayerA = "_NoiseATex", LayerB = "_NoiseBTex";

    /// <summary>The layers' textures, unless the material has its own.</summary>
    public Texture? NoiseA { get; set; }

    /// <inheritdoc cref="NoiseA"/>
    public Texture? NoiseB { get; set; }

    /// <summary>The speed of the first layer, in textures per second if Speed is 1.</summary>
    public Vector2 SpeedA { get; set; } = new(-0.9f, -0.4f);

    /// <summary>The speed of the second layer.</summary>
    public Vector2 SpeedB { get; set; } = new(0.49f, 0.56f);

    public float Speed { get; set; } = 0.5f;

    protected override void Start()
    {
        base.Start();
        if (NoiseA != null)
            TargetMaterial!.SetTexture(LayerA, NoiseA);
        if (NoiseB != null)
            TargetMaterial!.SetTexture(LayerB, NoiseB);
    }

    protected override void Update()
    {
        Move(LayerA, SpeedA);
        Move(LayerB, SpeedB);
    }

    protected override void OnDisable()
    {
        TargetMaterial.OrNull()?.SetTextureOffset(default, LayerA);
        TargetMaterial.OrNull()?.SetTextureOffset(default, LayerB);
    }

    void Move(string layer, Vector2 speed) =>
        TargetMaterial!.SetTextureOffset(TargetMaterial.GetTextureOffset(layer) + speed * (Speed * Time.Delta), layer);
}

/// <summary>Shrinks the texture slightly towards its center and enlarges it again, twice a second.</summary>
public sealed class BouncyAnimator : MaterialAnimator
{
    const string Picture = "_BouncyTex";

    const float Shrinkage = 0.05f;

    protected override void Update() => Show(1 - Shrinkage * (1 - MathF.Abs(MathF.Sin(MathF.Tau * (float)(Time.NowExact % 1)))));

    protected override void OnDisable() => Show(1);

    void Show(float scale)
    {
        TargetMaterial.OrNull()?.SetTextureScale(new(scale), Picture);
        TargetMaterial.OrNull()?.SetTextureOffset(new((1 - scale) / 2), Picture);
    }
}
