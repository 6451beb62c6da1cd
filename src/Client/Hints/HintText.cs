using System.Text.RegularExpressions;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;

namespace Pavuro.Client.Hints;

/// <summary>
/// A line in the player's language in which keys are seen as keys: {Use} is the one that this control has, {walk} and {fly} are four,
/// {name} is his own name, {level} from which on others can play his world. Sits on a row, which it fills.
/// </summary>
public sealed partial class HintText : Component
{
    static readonly Dictionary<string, PavuroControls[]> together = new()
    {
        ["walk"] = [PavuroControls.MoveForward, PavuroControls.MoveLeft, PavuroControls.MoveBackwards, PavuroControls.MoveRight],
        ["fly"] = [PavuroControls.EditMoveForward, PavuroControls.EditMoveLeft, PavuroControls.EditMoveBackwards,
            PavuroControls.EditMoveRight],
    };

    readonly Dictionary<PavuroControls, Graphic> keys = [];

    // The template names these.

    /// <summary>In English.</summary>
    public string Text { get; set; } = "";

    /// <summary>With a <see cref="Engine.Text"/>.</summary>
    public SceneObject? WordsTemplate { get; set; }

    /// <inheritdoc cref="WordsTemplate"/>
    public SceneObject? KeyTemplate { get; set; }

    /// <summary>What he still has to try.</summary>
    public int KeysLeft => keys.Count;

    /// <summary>He has used it: its key is ticked off.</summary>
    public void Tick(PavuroControls control)
    {
        if (keys.Remove(control, out var key))
            key.Color = Look.Confirm;
    }

    protected override void OnCreate()
    {
        foreach (string part in Keys().Split(TM._(Text)))
            if (together.TryGetValue(part, out var controls))
                foreach (var control in controls)
                    AddKey(control);
            else if (Enum.TryParse<PavuroControls>(part, out var control))
                AddKey(control);
            else if (part == "name")
                Add(WordsTemplate!, QBGameControllerBase.LocalPlayer.UserProfileData.UserName);
            else if (part == "level")
                Add(WordsTemplate!, $"{QBGameControllerBase.Game.PublishLevel}");
            else if (part.Trim().Length > 0)
                Add(WordsTemplate!, part.Trim());
    }

    void AddKey(PavuroControls control) => keys[control] = Add(KeyTemplate!, TM._(KeyNames.Of(control))).Get<Graphic>()!;

    SceneObject Add(SceneObject template, string text)
    {
        var part = template.Copy(Object);
        part.GetBelow<Text>()!.Value = text;
        return part;
    }

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Keys();
}
