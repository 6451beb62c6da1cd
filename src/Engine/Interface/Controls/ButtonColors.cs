namespace Pavuro.Engine;

/// <summary>What a control's picture is multiplied with in each state; parts above 1 brighten.</summary>
public readonly record struct ButtonColors(Color Normal, Color Highlighted, Color Pressed, Color Disabled, float Multiplier = 1, float FadeDuration = 0.08f)
{
    public static readonly ButtonColors Default = new(Color.White, new(1.14f, 1.14f, 1.14f), new(0.82f, 0.82f, 0.82f), new(0.8f, 0.8f, 0.8f));
}
