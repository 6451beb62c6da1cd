using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A dialog in which a builder sets something up. He sees each change at once; the others hear of all of them when the dialog closes.
/// </summary>
public sealed class SettingsBase : Component, IHandleSettingChanged
{
    readonly DataDictionary result = [];
    int woID = -1;
    bool isBlueprint;

    public required Text HeaderText { get; set; }

    /// <summary>Holds the widgets.</summary>
    public required SceneObject Widgets { get; set; }

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    /// <summary>What is stored for the value of a widget, where that isn't the value itself.</summary>
    internal Dictionary<string, Func<object, object>> Forms { get; } = [];

    QBWorldObjectClient? Target => QBGameControllerBase.WOCM.GetWorldObjectClient(woID);

    /// <param name="header">Translated.</param>
    /// <param name="stack">Where dialogs are put. One that is open there closes, and so tells what it has changed.</param>
    /// <param name="isBlueprint">What it changes everybody has to change at the same moment.</param>
    public void Initialize(int woID, string header, IUIStack stack, bool isBlueprint = false)
    {
        (this.woID, this.isBlueprint, HeaderText.Value) = (woID, isBlueprint, header);
        Object.GetOrAdd<WindowKeys>();
        stack.PopGroups(UIGroupFlags.SceneObjectUISubMenu);
        stack.Push(Object, UIPushOption.None, OnPop, UIGroupFlags.SceneObjectUISubMenu);
    }

    public void OnSettingChanged(string key, object? value)
    {
        if (Target is not { } target)
            return;
        if (value is null)
        {
            result.Remove(key);
            // The server may not have heard of it yet, and then says nothing.
            target.PartialRemoveFromWOData(new() { { key, "" } });
            Requests.RemoveWorldObjectDataPartial(woID, key);
            return;
        }
        value = Convert(target, key, value);
        WorldObjectDataValidator.Validate(target, key, value);
        if (isBlueprint)
        {
            Requests.UpdateWorldObjectDataPartial(woID, $"{nameof(BlueprintData)}\\{key}", value);
            return;
        }
        result[key] = value;
        target.PartialUpdateWOData(new() { { key, value } });
    }

    protected override void Update()
    {
        if (Target is null)
            FindAbove<IUIStack>()?.Close(Object);
    }

    /// <summary>Widgets know floats where a whole number is stored.</summary>
    object Convert(QBWorldObject target, string key, object value) => Forms.TryGetValue(key, out var form) ? form(value)
        : value is float number && target.Kind.FindSetting(key)?.Value is int ? (int)MathF.Round(number) : value;

    void OnPop()
    {
        if (result.Count > 0 && Target is not null)
            Requests.UpdateWorldObjectDataPartial(woID, result);
    }
}
