namespace Pavuro.Engine;

/// <summary>What a control's picture is multiplied with in each state.</summary>
public readonly record struct ButtonColors(Color Normal, Color Highlighted, Color Pressed, Color Disabled, float Multiplier = 1, float FadeDuration = 0.08f)
{
    public static readonly ButtonColors Default = new(new(0.9f, 0.9f, 0.9f), Color.White, new(0.75f, 0.75f, 0.75f), new(0.7f, 0.7f, 0.7f));
}
