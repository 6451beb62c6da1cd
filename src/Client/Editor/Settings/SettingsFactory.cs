/*
 * Builds the dialogs in which builders change the settings of a world object, by copying
 * templates. The public methods look the object up by its id. Most then open a dialog on the
 * window stack and add a widget for each setting, chosen by the setting's widget kind or else by
 * the type of its default. The dialog has to exist before its widgets, because they are copied
 * beneath it and report changes to the handler above them. Spawn roles, cube guns and speaker
 * sounds get screens of their own instead.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Opens the settings dialogs. Must be above the window stack in the hierarchy.</summary>
public sealed class SettingsFactory : Component
{
    public required SettingsBase DialogTemplate { get; set; }

    public required SettingsSlider SliderTemplate { get; set; }

    public required SettingsToggle ToggleTemplate { get; set; }

    public required SettingsInputField InputFieldTemplate { get; set; }

    public required SettingsButton TeamTemplate { get; set; }

    public required SettingsColor ColorTemplate { get; set; }

    public required SettingsDuration DurationTemplate { get; set; }

    /// <summary>Shown if there is nothing to set.</summary>
    public required Text MessageTemplate { get; set; }

    public required SoundInventoryController SoundsTemplate { get; set; }

    /// <summary>Classes have their own screens.</summary>
    public required SpawnRoleEditorMenu RoleEditorTemplate { get; set; }

    /// <summary>The class whose screens are open. Null if there is none.</summary>
    internal QBWorldObjectClient? EditedRole { get; private set; }

    /// <summary>Opens the dialog with the settings of the object's kind.</summary>
    public void CreateSettingsDialog(int woID)
    {
        var wo = Find(woID);
        if (wo is QBAvatarSpawnRoleCreator role)
        {
            var editor = RoleEditorTemplate.Object.Copy().Get<SpawnRoleEditorMenu>()!;
            // The callback runs when the editor leaves the stack, so EditedRole lasts only as long
            // as the role's screens.
            FindAbove<IUIStack>()!.Push(editor.Object, UIPushOption.HideAll | UIPushOption.InvisibleBlocker, () => EditedRole = null,
                UIGroupFlags.InventoryUI);
            editor.Initialize(role.Id);
            EditedRole = role;
            return;
        }
        if (wo.WorldObjectType == WorldObjectType.PickupCubeGun)
        {
            ChooseMaterial(wo);
            return;
        }
        // Some kinds keep their settings in a child object. The dialog then edits the child's id,
        // while the title and the HasSettings flag still come from the outer object. A kind with a
        // SettingsPart must be a blueprint, or the cast throws.
        var target = wo.Kind.SettingsPart is { } part ? ((QBBlueprintBase)wo).GetChild(part)! : wo;
        if (!wo.Kind.Interaction.HasFlag(InteractionFlags.HasSettings) || !target.Kind.DialogSettings.Any())
        {
            Log.Error("WorldObjectType has no settings dialogue.");
            return;
        }
        var dialog = Open(target, wo.Kind.SettingsTitle is { } title ? TM._(title) : ObjectTexts.NameOf(wo.DocumentationType));
        foreach (var setting in target.Kind.DialogSettings)
            Add(setting, target, dialog);
    }

    /// <summary>Opens the dialog for a requirement. The only one of NPCs is the team that they spare.</summary>
    public void CreateSettingsDialog(int woID, UseRequirementType requirement) =>
        Open(woID, Find(woID) is ITeamInteractorNPC ? SettingsPages.SparedTeamSettings : SettingsPages.Of(requirement));

    /// <summary>Opens the dialog for the players' reward.</summary>
    public void CreateGamePointsSettings(int woID) => Open(woID, SettingsPages.GamePointSettings);

    /// <summary>
    /// Edits the same setting as the players' reward, but its slider goes from 0 to 100 whatever
    /// the limits of the setting are.
    /// </summary>
    public void CreateGamePointsMinorRewardSettings(int woID) => Open(woID, SettingsPages.GamePointMinorRewardSettings);

    /// <summary>Opens the dialog for the respawn time.</summary>
    public void CreateRespawnSetting(int woID) => Open(woID, SettingsPages.RespawnSettings);

    /// <summary>Opens the dialog for the sound of a speaker.</summary>
    public void CreateSoundsInventory(int woID) =>
        SoundsTemplate.Object.Copy().Get<SoundInventoryController>()!.Initialize(Find(woID), FindAbove<IUIStack>()!);

    /// <summary>
    /// Throws for an unknown id, so callers can use the result without a null check.
    /// </summary>
    static QBWorldObjectClient Find(int woID) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(woID)
            ?? throw new InvalidOperationException($"World object {woID} doesn't exist.");

    /// <summary>The material of its cubes is the only setting of a cube gun.</summary>
    void ChooseMaterial(QBWorldObjectClient gun)
    {
        const string Place = "itemData", Material = "material";
        // Falls back to 0 if the gun has no item data, or if the material in it isn't stored as a
        // byte.
        byte current = (gun.Data!.GetValueOrDefault(Place) as DataDictionary)?.GetValueOrDefault(Material) as byte? ?? 0;
        FindAbove<MaterialsControllerEditMode>()!.Choose(current,
            material => QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(gun.Id, $"{Place}\\{Material}", material));
    }

    /// <param name="header">The translated title.</param>
    SettingsBase Open(QBWorldObjectClient wo, string header)
    {
        var dialog = DialogTemplate.Object.Copy().Get<SettingsBase>()!;
        dialog.Initialize(wo.Id, header, FindAbove<IUIStack>()!);
        return dialog;
    }

    void Open(int woID, SettingsPage page)
    {
        var wo = Find(woID);
        // Looked up before the dialog opens, so that a missing setting throws without leaving an
        // empty dialog on the stack.
        var setting = wo.Kind.FindSetting(page.Setting) ?? throw new InvalidOperationException($"{wo} has no setting {page.Setting}.");
        var dialog = Open(wo, TM._(page.Title));
        // Evaluated at each opening, because the limit can depend on the current world: with three
        // stars placed it is 2.
        float? most = page.Max?.Invoke();
        if (page.Lack is { } lack && most == 0)
        {
            Make(MessageTemplate, dialog).Value = TM._(lack);
            // A requirement stored earlier can no longer be met, for example two stars when only
            // one is left, so it is reset to 0. It is passed as a float, like a slider's value,
            // and the dialog converts it to the type of the setting.
            if (ToNumber(SettingsBase.ValueOf(wo, setting)) > 0)
                dialog.OnSettingChanged(setting.Name, 0f);
            return;
        }
        Add(setting, wo, dialog, most);
    }

    /// <summary>
    /// A vector counts as its length: components 3, 0 and 4 give 5. The last case unboxes, so it
    /// accepts nothing but a float.
    /// </summary>
    static float ToNumber(object value) => value switch
    {
        int whole => whole,
        string vector => vector.ToVector3FromSerializeString().Length(),
        _ => (float)value,
    };

    /// <summary>
    /// The shared parent also matters to team buttons, which find each other through it to move the
    /// outline.
    /// </summary>
    static T Make<T>(T template, SettingsBase dialog) where T : Component => template.Object.Copy(dialog.Widgets).Get<T>()!;

    /// <param name="most">The slider goes from 0 to this. By default it has the limits of the setting.</param>
    void Add(ObjectSetting setting, QBWorldObjectClient wo, SettingsBase dialog, float? most = null)
    {
        string name = setting.Name, text = TM._(setting.Label ?? name);
        object stored = SettingsBase.ValueOf(wo, setting);
        // The widget kinds come first: their values are whole numbers, which would otherwise end
        // up as plain sliders.
        switch (setting)
        {
            case { Widget: SettingWidget.Duration }:
                Make(DurationTemplate, dialog).Initialize(name, text, (int)stored, (setting.Min, setting.Max));
                break;
            case { Widget: SettingWidget.Team }:
                foreach (var team in (QBTeam[])[QBTeam.None, QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow])
                    Make(TeamTemplate, dialog).Initialize(name, team, isSelected: (int)stored == (int)team,
                        none: wo is ITeamInteractorNPC ? TM._("Nobody") : null);
                break;
            case { Value: bool }:
                // Without an entry of its own, the object counts as having FormerValue, not the
                // default found above. With SavesFormerValue it goes through the dialog and is
                // sent like a player's change, even if the toggle is never touched.
                if (setting.FormerValue is { } former && !wo.Data!.ContainsKey(name))
                {
                    stored = former;
                    if (setting.SavesFormerValue)
                        dialog.OnSettingChanged(name, former);
                    else
                        wo.PartialUpdateWOData(new() { { name, former } });
                }
                Make(ToggleTemplate, dialog).Initialize(name, text, (bool)stored);
                break;
            case { Value: float[] }:
                Make(ColorTemplate, dialog).Initialize(name, text, (float[])stored, setting.Darkest);
                break;
            case { Value: string, IsVector: false }:
                Make(InputFieldTemplate, dialog).Initialize(name, text, (string)stored, isOptional: setting.None != null);
                break;
            // Numbers, and vectors by their length.
            default:
                float? none = setting.None is { } nothing ? ToNumber(nothing) : null;
                // An object without the setting starts at the value for "none"; the default would
                // look as if it were set.
                float value = none is { } missing && !wo.Data!.ContainsKey(name) ? missing : ToNumber(stored);
                // The range is widened to include "none", while setting.Min is passed on as the
                // least real value. With a minimum of 5, "none" at 0 and steps of 1, the slider
                // starts at 0, and an entered 2 becomes 0 but 3 becomes 5.
                var range = most is { } limit ? (0, limit) : (MathF.Min(setting.Min, none ?? setting.Min), setting.Max);
                Make(SliderTemplate, dialog).Initialize(name, text, value, range, setting.Step, setting.Min, none,
                    Array.ConvertAll(setting.ValueLabels, label => (label.Value, TM._(label.Text))));
                break;
        }
    }
}
