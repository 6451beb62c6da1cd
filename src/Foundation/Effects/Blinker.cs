namespace Pavuro.Foundation;

public enum BlinkType
{
    Damage = 0,
    Health = 1,
    Invulnerable = 2,
    Poison = 3,
    Frozen = 4,
    AboutToExpire = 5,
    DropOffCollectedItem = 6,
    OnBoardingCubeModelSuccess = 7,
    Healing = 8,
    ShieldDamage = 9,
}

/// <summary>One kind of flashing: blends a color over an object for a while, without changing its materials.</summary>
/// <param name="blinkInterval">Flashes per second.</param>
public sealed class Blinker(float blinkInterval, Material material, Color color)
{
    readonly Material blinkMaterial = Tinted(material, color);
    float blinkStartTime, blinkDuration;

    public bool IsExpired => Time.Now >= blinkStartTime + blinkDuration;

    public void Start(float duration) => (blinkStartTime, blinkDuration) = (Time.Now, duration);

    public void Stop() => (blinkStartTime, blinkDuration) = (0, 0);

    /// <summary>Draws this frame's flash, if it is in its visible phase. Objects with the same rate flash in sync.</summary>
    /// <param name="opacity">1 for an opaque object.</param>
    public void Draw(Mesh mesh, Transform transform, Camera? camera, int layer, float opacity = 1)
    {
        if (IsExpired || Time.Now * blinkInterval % 1 >= 0.5f)
            return;
        blinkMaterial.Color = color.WithAlpha(color.A * opacity);
        for (int part = 0; part < mesh.PartCount; part++)
            Graphics.DrawMesh(mesh, transform.LocalToWorld, blinkMaterial, layer, camera, part);
    }

    public void DestroyBlinkerMaterial() => blinkMaterial.Destroy();

    static Material Tinted(Material material, Color color)
    {
        var copy = material.Copy();
        copy.Color = color;
        return copy;
    }
}
