using System.Text.RegularExpressions;
using Pavuro.Client.Editor;

namespace Pavuro.Client.Hints;

/// <summary>A line of text in the player's language that shows keys as icons: {Use} is replaced by the key of that control.</summary>
public sealed partial class HintText : Component
{
    // Set by the template.

    /// <summary>In English.</summary>
    public string Text { get; set; } = "";

    /// <summary>Has an <see cref="Engine.Text"/> component.</summary>
    public required SceneObject WordsTemplate { get; set; }

    /// <inheritdoc cref="WordsTemplate"/>
    public required SceneObject KeyTemplate { get; set; }

    /// <param name="text">Translated.</param>
    public void Write(string text)
    {
        foreach (var part in Object.Children.ToArray())
            part.Destroy();
        foreach (string part in Keys().Split(text))
            if (Enum.TryParse<PavuroControls>(part, out var control))
                Add(KeyTemplate, TM._(KeyNames.Of(control)));
            else if (part.Trim().Length > 0)
                Add(WordsTemplate, part.Trim());
    }

    protected override void OnCreate()
    {
        if (Text.Length > 0)
            Write(TM._(Text));
    }

    void Add(SceneObject template, string text) => template.Copy(Object).GetBelow<Text>()!.Value = text;

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Keys();
}
