/*
 * Creates one BoostEditMenuItem for each boost that has a setting in the present game options. An
 * item reads its setting from those options, and its Save hands changes back and submits them.
 * BoostEditPopup holds strength and price in its own fields and writes them to the setting only in
 * Confirm, then calls the item's Save through a callback. Updates of the options or the earnings
 * refresh the items for as long as the menu exists.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Lists all boosters. Owners choose which of them their game offers, how strong they are and how much they cost.</summary>
public sealed class BoostEditMenu : PopElement
{
    readonly List<BoostEditMenuItem> items = [];
    /// <summary>
    /// Kept from OnCreate so that OnDestroy unsubscribes from the same object, even if Present has
    /// changed by then. If it is null, no items are created.
    /// </summary>
    QBGameOptionDataObject? options;

    /// <summary>Has a <see cref="BoostEditMenuItem"/>.</summary>
    public required SceneObject ItemTemplate { get; set; }

    public required SceneObject Content { get; set; }

    /// <summary>Shows when players will get the offered boosters.</summary>
    public required Text Note { get; set; }

    public required Button TryOutButton { get; set; }

    /// <summary>Boosters without an effect in this game aren't shown to players, so the note tells the owner why.</summary>
    internal void ShowOffer()
    {
        // Only the first item offered in vain decides the note. If there is none, or its type has
        // no text of its own, the general note appears.
        Note.Value = TM._(items.Find(static item => item.IsOfferedInVain).OrNull()?.Type switch
        {
            BoostType.AmmoIntMultiplier => TM.N_("The ammo booster has no effect until your game has weapons."),
            BoostType.GameCoinsIntMultiplier => TM.N_("The coin booster has no effect until your game has coins."),
            _ => TM.N_("Players get them once the game is published."),
        });
        TryOutButton.Interactable = BoostMenuController.Offered.Any();
    }

    protected override void OnCreate()
    {
        options = QBGameOptionDataObject.Present;
        foreach (var boost in QBGameControllerBase.LocalPlayer.BoostController.GetAllBoosts())
        {
            // Items rely on finding their setting without a null check, so boosts that have none
            // must be left out here.
            if (options?.FindBooster(boost.BoostKey) is null)
                continue;
            var item = ItemTemplate.Copy(Content).Get<BoostEditMenuItem>()!;
            item.Initialize(boost);
            items.Add(item);
        }
        ShowOffer();
        GamePassesProjectEarningsManager.OnEarningsDataUpdated += OnEarnings;
        options?.OnOptionsUpdate += ShowSettings;
    }

    protected override void OnDestroy()
    {
        GamePassesProjectEarningsManager.OnEarningsDataUpdated -= OnEarnings;
        options?.OnOptionsUpdate -= ShowSettings;
    }

    /// <summary>
    /// The report itself isn't needed, since each item reads its share through GameEarnings.Own.
    /// </summary>
    void OnEarnings(ProjectEarningsReport report) => items.ForEach(static item => item.ShowEarnings());

    void ShowSettings()
    {
        items.ForEach(static item => item.ShowSetting());
        ShowOffer();
    }
}

/// <summary>A booster with the owner's settings.</summary>
public sealed class BoostEditMenuItem : Component
{
    Boost boost = null!;

    public required BoostPicture Picture { get; set; }

    public required Text Description { get; set; }

    public required Text Price { get; set; }

    public required Text Earnings { get; set; }

    public required Toggle Offered { get; set; }

    /// <summary>Faded while the booster isn't offered.</summary>
    public required CanvasGroup Group { get; set; }

    /// <summary>Has a <see cref="BoostEditPopup"/>.</summary>
    public required SceneObject EditPopup { get; set; }

    internal BoostType Type => boost.Type;

    internal bool IsOfferedInVain => Offered.Value && !boost.AllowedForGame;

    /// <summary>
    /// Never null for items made by BoostEditMenu, which creates them only if options are present.
    /// </summary>
    static QBGameOptionDataObject Options => QBGameOptionDataObject.Present!;

    GameBoosterSettingWithGoldSetting Setting => Options.FindBooster(boost.BoostKey)!;

    public void Initialize(Boost boost)
    {
        this.boost = boost;
        Picture.Show(boost.Type);
        Offered.Changed += OnToggled;
        ShowSetting();
        ShowEarnings();
    }

    public void ShowSetting()
    {
        // The toggle follows the active settings. It is set quietly because OnToggled would save,
        // submit and come back here.
        Offered.SetQuietly(Options.GameBoosterSettingsManager.ActiveSettingsList.Exists(offered => offered.Key == boost.BoostKey));
        var setting = Setting;
        Description.Value = boost.Describe(setting.Strength);
        Price.Value = Digits.AmountOf(setting.GoldPrice.NumericValue);
        Group.Alpha = Offered.Value ? 1 : 0.55f;
    }

    /// <summary>
    /// Shows 0 while there is no report, or if this booster isn't in it.
    /// </summary>
    public void ShowEarnings() => Earnings.Value =
        GameEarnings.Write(GameEarnings.Own?.GameBoosterEarningsGold.GetValueOrDefault(boost.BoostKey) ?? 0);

    public void Edit()
    {
        // The popup and the callback share this one setting object, so what Confirm writes into it
        // is what Save submits.
        var (popup, setting) = (EditPopup.Copy(), Setting);
        FindAbove<IUIStack>()?.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI, Object);
        popup.Get<BoostEditPopup>()!.Initialize(boost, setting, () => Save(setting));
    }

    void OnToggled(bool isOffered)
    {
        // The setting must still be found after its removal from the offer, because Save ends with
        // ShowSetting, which looks it up again.
        var setting = Setting;
        if (!isOffered)
            Options.RemoveSetting(setting);
        Save(setting);
        this.FindAbove<BoostEditMenu>()?.ShowOffer();
    }

    void Save(GameBoosterSettingWithGoldSetting setting)
    {
        // The toggle decides where the setting goes, so a booster that isn't offered can still be
        // edited and keeps its values among the former ones.
        if (Offered.Value)
            Options.UpdateSetting(setting);
        else
            Options.UpdateFormer(setting);
        Options.Submit();
        ShowSetting();
    }
}

/// <summary>Edits the strength of a booster, if it has one, and its price. Changes take effect when the owner confirms them.</summary>
public sealed class BoostEditPopup : PopElement, IHandleSettingChanged
{
    /// <summary>
    /// Keys of the two sliders, by which OnSettingChanged tells them apart.
    /// </summary>
    const string Strength = GameBoosterSettingWithGoldSetting.SettingKey, Price = GameBoosterSettingWithGoldSetting.GoldSettingKey;

    /// <summary>For strengths that aren't integers.</summary>
    const float MinStep = 0.1f;

    GameBoosterSettingWithGoldSetting setting = null!;
    Action? done;
    /// <summary>
    /// Pending values. Closing the popup without Confirm leaves the setting as it was.
    /// </summary>
    float strength;
    int price;

    public required BoostPicture Picture { get; set; }

    public required Text Header { get; set; }

    public required SettingsSlider StrengthSlider { get; set; }

    public required SettingsSlider PriceSlider { get; set; }

    /// <param name="done">Called when the owner has changed the booster.</param>
    public void Initialize(Boost boost, GameBoosterSettingWithGoldSetting setting, Action done)
    {
        (this.setting, this.done, price) = (setting, done, setting.GoldPrice.NumericValue);
        Header.Value = boost.EditTitle;
        Picture.Show(boost.Type);
        strength = setting.Strength;
        // Integer strengths use the slider without a step argument, and float strengths pass
        // MinStep. For other settings the slider is hidden, and Confirm leaves the strength alone.
        if (setting.Setting is PavuroSettingNumericBase<int> whole)
            StrengthSlider.Initialize(Strength, boost.ValueDescription, strength, RangeOf(whole));
        else if (setting.Setting is PavuroSettingNumericBase<float> { PavuroSettingNumeric.RangeValidator: var range })
            StrengthSlider.Initialize(Strength, boost.ValueDescription, strength, (range.Min, range.Max), MinStep);
        else
            StrengthSlider.Object.SetActive(false);
        PriceSlider.Initialize(Price, TM._("Price in gold"), price, RangeOf(setting.GoldPrice));
    }

    public void OnSettingChanged(string key, object? value)
    {
        // Only a boxed float counts. Null or another type, even a boxed int, becomes 0.
        float number = value as float? ?? 0;
        // The cast drops fractions, so 49.9 becomes 49. Each key other than Price changes the
        // strength.
        if (key == Price)
            price = (int)number;
        else
            strength = number;
    }

    public void Confirm()
    {
        // The values must be in the setting before the callback runs, because it submits that
        // object.
        setting.GoldPrice.NumericValue = price;
        if (setting.Setting is PavuroSettingNumericBase<int> whole)
            whole.NumericValue = (int)strength;
        else if (setting.Setting is PavuroSettingNumericBase<float> broken)
            broken.NumericValue = strength;
        done!();
        Pop();
    }

    static (float, float) RangeOf(PavuroSettingNumericBase<int> number) =>
        (number.PavuroSettingNumeric.RangeValidator.Min, number.PavuroSettingNumeric.RangeValidator.Max);
}
