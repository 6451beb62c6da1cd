using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Opens the dialogs in which builders set things up. Sits above their stack's windows.</summary>
public sealed class SettingsFactory : Component
{
    public required SettingsBase DialogTemplate { get; set; }

    public required SettingsSlider SliderTemplate { get; set; }

    public required SettingsToggle ToggleTemplate { get; set; }

    public required SettingsInputField InputFieldTemplate { get; set; }

    public required SettingsButton TeamTemplate { get; set; }

    public required SettingsColor ColorTemplate { get; set; }

    public required SettingsDuration DurationTemplate { get; set; }

    /// <summary>Shown where there is nothing to set.</summary>
    public required Text MessageTemplate { get; set; }

    public required SoundInventoryController SoundsTemplate { get; set; }

    /// <summary>Roles have screens of their own.</summary>
    public required SpawnRoleEditorMenu RoleEditorTemplate { get; set; }

    /// <summary>What belongs to the thing's kind.</summary>
    public void CreateSettingsDialog(int woID)
    {
        if (Find(woID) is QBAvatarSpawnRoleCreator role)
        {
            var editor = RoleEditorTemplate.Object.Copy().Get<SpawnRoleEditorMenu>()!;
            FindAbove<IUIStack>()!.Push(editor.Object, UIPushOption.HideAll | UIPushOption.InvisibleBlocker, null,
                UIGroupFlags.InventoryUI);
            editor.Initialize(role.Id);
            return;
        }
        if (Find(woID) is { WorldObjectType: WorldObjectType.PickupCubeGun } gun)
            ChooseMaterial(gun);
        else if (SettingsPages.Of(Find(woID)) is { } page)
            Open(woID, page);
        else
            Log.Error("WorldObjectType has no settings dialogue.");
    }

    /// <summary>What it asks of those who use it.</summary>
    public void CreateSettingsDialog(int woID, UseRequirementType requirement) =>
        Open(woID, SettingsPages.Of(requirement));

    /// <summary>What players get for reaching it.</summary>
    public void CreateGamePointsSettings(int woID) => Open(woID, SettingsPages.GamePointSettings);

    public void CreateGamePointsMinorRewardSettings(int woID) => Open(woID, SettingsPages.GamePointMinorRewardSettings);

    /// <summary>When it comes back after it was taken.</summary>
    public void CreateRespawnSetting(int woID) => Open(woID, SettingsPages.RespawnSettings);

    /// <summary>What a speaker plays.</summary>
    public void CreateSoundsInventory(int woID) =>
        SoundsTemplate.Object.Copy().Get<SoundInventoryController>()!.Initialize(Find(woID), FindAbove<IUIStack>()!);

    static QBWorldObjectClient Find(int woID) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(woID)
            ?? throw new InvalidOperationException($"There is no object {woID} to set up.");

    /// <summary>All that can be set about a cube gun is what its cubes are made of.</summary>
    void ChooseMaterial(QBWorldObjectClient gun)
    {
        const string Place = "itemData", Material = "material";
        byte current = (gun.Data!.GetValueOrDefault(Place) as DataDictionary)?.GetValueOrDefault(Material) as byte? ?? 0;
        FindAbove<MaterialsControllerEditMode>()!.Choose(current,
            material => QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(gun.Id, $"{Place}\\{Material}", material));
    }

    void Open(int woID, SettingsPage page)
    {
        var wo = Find(woID);
        string header = page.Title is { } title ? TM._(title) : ObjectTexts.NameOf(wo.DocumentationType);
        wo = page.Of?.Invoke(wo) ?? wo;
        var dialog = DialogTemplate.Object.Copy().Get<SettingsBase>()!;
        dialog.Initialize(wo.Id, header, FindAbove<IUIStack>()!, page.IsBlueprint);
        foreach (var setting in page.Settings)
            Add(setting, wo, dialog);
    }

    static float ToNumber(object value) => value is int whole ? whole : (float)value;

    void Add(Setting setting, QBWorldObjectClient wo, SettingsBase dialog)
    {
        string text = TM._(setting.Text);
        var kind = wo.Kind.FindSetting(setting.Key) ?? throw new InvalidOperationException($"{wo} knows no {setting.Key}.");
        object stored = wo.Data!.GetValueOrDefault(setting.Key)
            ?? Blueprints.Settings(wo.Data)?.GetValueOrDefault(setting.Key) ?? kind.Value;
        switch (setting)
        {
            case NumberSetting number:
                var range = number.Range is { } own ? (own.Least, own.Most()) : (kind.Min, kind.Max);
                if (number.Lack is { } lack && range.Item1 == range.Item2)
                {
                    Make(MessageTemplate).Value = TM._(lack);
                    if (ToNumber(stored) > range.Item2)
                        dialog.OnSettingChanged(setting.Key, range.Item2);
                    break;
                }
                float value = number.None is { } none && !wo.Data!.ContainsKey(setting.Key)
                    ? none
                    : number.Form?.Read(stored) ?? ToNumber(stored);
                if (number.Form is { } form)
                    dialog.Forms[setting.Key] = speed => form.Write(stored, (float)speed);
                Make(SliderTemplate).Initialize(setting.Key, text, value, range, number.Step, kind.Min, number.None,
                    Array.ConvertAll(number.Names, entry => (entry.Value, TM._(entry.Name))));
                break;
            case SwitchSetting choice:
                if (choice.Former is { } former && !wo.Data!.ContainsKey(setting.Key))
                {
                    stored = former;
                    if (choice.IsTold)
                        dialog.OnSettingChanged(setting.Key, former);
                    else
                        wo.PartialUpdateWOData(new() { { setting.Key, former } });
                }
                Make(ToggleTemplate).Initialize(setting.Key, text, (bool)stored);
                break;
            case ColorSetting color:
                Make(ColorTemplate).Initialize(setting.Key, text, (float[])stored, color.Darkest);
                break;
            case TextSetting written:
                Make(InputFieldTemplate).Initialize(setting.Key, text, (string)stored, written.IsOptional);
                break;
            case DurationSetting:
                Make(DurationTemplate).Initialize(setting.Key, text, (int)stored, (kind.Min, kind.Max));
                break;
            case TeamSetting:
                foreach (var team in (QBTeam[])[QBTeam.None, .. SettingsPages.Teams])
                    Make(TeamTemplate).Initialize(setting.Key, team, isSelected: (int)stored == (int)team);
                break;
        }

        T Make<T>(T template) where T : Component => template.Object.Copy(dialog.Widgets).Get<T>()!;
    }
}
