using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// A dialog for an object's settings. Builders see each change immediately; other players receive all changes when the dialog closes.
/// </summary>
public sealed class SettingsBase : Component, IHandleSettingChanged
{
    readonly DataDictionary result = [];
    int woID = -1;

    public required Text HeaderText { get; set; }

    /// <summary>The parent of the widgets.</summary>
    public required SceneObject Widgets { get; set; }

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    /// <summary>Null if the object was removed.</summary>
    internal QBWorldObjectClient? Target => QBGameControllerBase.WOCM.GetWorldObjectClient(woID);

    /// <param name="header">The translated title.</param>
    /// <param name="stack">The stack for dialogs. An open one is closed first, which sends its changes.</param>
    public void Initialize(int woID, string header, IUIStack stack)
    {
        (this.woID, HeaderText.Value) = (woID, header);
        Object.GetOrAdd<WindowKeyboardFocus>();
        stack.PopGroups(UIGroupFlags.SceneObjectUISubMenu);
        stack.Push(Object, UIPushOption.None, OnPop, UIGroupFlags.SceneObjectUISubMenu);
    }

    /// <summary>The stored value, or the default of new objects.</summary>
    internal static object ValueOf(QBWorldObject wo, ObjectSetting setting) =>
        wo.Data!.GetValueOrDefault(setting.Name) ?? Blueprints.Settings(wo.Data)?.GetValueOrDefault(setting.Name) ?? setting.Value;

    public void OnSettingChanged(string key, object? value)
    {
        if (Target is not { } target)
            return;
        if (value is null)
        {
            result.Remove(key);
            // The server may not have received the setting yet, and wouldn't send a change then.
            target.PreviewSetting(key, null);
            Requests.RemoveWorldObjectDataPartial(woID, key);
            return;
        }
        value = Convert(target, key, value);
        WorldObjectDataValidator.Validate(target, key, value);
        if (target.Kind.BlueprintSettings.Find(key) != null)
        {
            // All clients must change these at the same moment: they take effect when the server sends them back.
            Requests.UpdateWorldObjectDataPartial(woID, $"{nameof(BlueprintData)}\\{key}", value);
            return;
        }
        result[key] = value;
        target.PreviewSetting(key, value);
    }

    protected override void Update()
    {
        if (Target is null)
            FindAbove<IUIStack>()?.Close(Object);
    }

    /// <summary>Sliders report floats, also for whole numbers and for the length of a vector.</summary>
    static object Convert(QBWorldObject target, string key, object value) => (target.Kind.FindSetting(key), value) switch
    {
        ({ IsVector: true } setting, float length) =>
            (Vectors.Normalize(((string)ValueOf(target, setting)).ToVector3FromSerializeString()) * length).ToSerializeString(),
        ({ Value: int }, float number) => (int)MathF.Round(number),
        _ => value,
    };

    void OnPop()
    {
        if (result.Count > 0 && Target is not null)
            Requests.UpdateWorldObjectDataPartial(woID, result);
    }
}
