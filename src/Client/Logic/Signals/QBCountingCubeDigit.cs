namespace Pavuro.Client.Logic;

/// <summary>One of the four digits on a counting cube.</summary>
public sealed class QBCountingCubeDigit : Component
{
    /// <summary>Its picture holds the ten digits, one below the other.</summary>
    public Material CountingCubeDigitMaterial { get; set; } = null!;

    public int Number
    {
        set
        {
            var material = Get<MeshRenderer>()!.Material;
            material.SetTextureOffset(material.GetTextureOffset() with { Y = value / -10f });
        }
    }

    protected override void OnCreate() => Get<MeshRenderer>()!.SharedMaterial = CountingCubeDigitMaterial;
}
