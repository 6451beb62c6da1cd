/*
 * Keeps one row per skill of a class in step with the settings manager and checks changes against
 * the power limit. The editor owns the rows and the known total cost; each row holds one setting
 * and finds the editor above it in the scene. An edit or removal goes from the row through Allows
 * to UpdateSkill or RemoveSkill, which write to the manager and then call the cost callback.
 * Initialize must run first; ShowSkills can run again later to take over changes made elsewhere.
 */
using System.Globalization;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>
/// Lets builders edit the skills of a class, in one column per category. Added and removed skills are sent immediately, changed values when
/// the menu closes.
/// </summary>
public sealed class SpawnRoleSkillsEditor : Component
{
    readonly List<SkillSetting> skillSettingList = [];
    AttributeSettingsManager attributeSettingsManager = null!;
    Action updateSkillCostCallback = null!;
    /// <summary>
    /// Allows expects this total to include the current cost of each skill. It isn't added up here:
    /// the owner has to pass the new total to UpdateSpawnRoleCost after the callback, or the next
    /// check starts from an old sum.
    /// </summary>
    int spawnRoleCost;
    GamePassTier spawnRoleTier;

    // Set by the template.

    /// <summary>In the order of <see cref="SkillCategory"/>.</summary>
    public SceneObject[] SkillsContainers { get; set; } = [];

    public required SkillSetting SkillSettingTemplate { get; set; }

    public required SpawnRoleSkillSelectionMenu SkillSelectionTemplate { get; set; }

    public required GamePassesTextBubble CantAddSkillInfoTextBubble { get; set; }

    /// <param name="updateSkillCost">Called after each change, to compute the power of the class again.</param>
    public void Initialize(int spawnRoleCost, GamePassTier spawnRoleTier, AttributeSettingsManager attributeSettingsManager,
        Action updateSkillCost)
    {
        (this.spawnRoleCost, this.spawnRoleTier, this.attributeSettingsManager, updateSkillCostCallback) =
            (spawnRoleCost, spawnRoleTier, attributeSettingsManager, updateSkillCost);
        ShowSkills();
    }

    /// <summary>Shows one row for each skill of the class, with its current value.</summary>
    public void ShowSkills()
    {
        // Without settings the array is empty, so all rows are removed.
        var skills = attributeSettingsManager.Settings?.Children.Values.OfType<PavuroSettingValueWrapperBase>().ToArray() ?? [];
        // Copied to an array because Remove changes the list during the loop.
        foreach (var row in skillSettingList.Where(row => !Array.Exists(skills, skill => skill.Key == row.Skill)).ToArray())
            Remove(row);
        foreach (var skill in skills)
        {
            if (skillSettingList.Find(row => row.Skill == skill.Key).OrNull() is { } row)
                row.Refresh(skill);
            else
                CreateSkillSetting(skill);
        }
    }

    public void AddSkillPressed(SkillCategory category)
    {
        var chooser = SkillSelectionTemplate.Object.Copy().Get<SpawnRoleSkillSelectionMenu>()!;
        FindAbove<IUIStack>()?.Push(chooser.Object, UIPushOption.InvisibleBlocker, null, UIGroupFlags.InventoryUI, Object);
        // The menu gets the cost and tier as they are now. AddSkill checks again with the current
        // ones when a skill is chosen.
        chooser.Initialize(attributeSettingsManager.AvailableAttributeSettings, category, spawnRoleCost, spawnRoleTier,
            AddSkill, ShowPowerError);
    }

    public void UpdateSpawnRoleCost(int cost) => spawnRoleCost = cost;

    public void UpdateSpawnRoleTier(GamePassTier tier) => spawnRoleTier = tier;

    /// <summary>Whether a skill's cost may change to the new value. If not, shows the reason until a change succeeds.</summary>
    internal bool Allows(int oldCost, int newCost)
    {
        // Replaces the old cost within the total: at a total of 90, a skill going from 10 to 25 is
        // checked as 90 - 10 + 25 = 105.
        bool isAllowed = SkillPower.IsAllowed(spawnRoleTier, spawnRoleCost - oldCost + newCost);
        if (isAllowed)
            CantAddSkillInfoTextBubble.Fader.Deactivate();
        else
            ShowPowerError();
        return isAllowed;
    }

    internal void UpdateSkill(PavuroSettingValueWrapperBase skill)
    {
        // Not submitted here, since a dragged slider can call this many times. OnDisable submits.
        attributeSettingsManager.UpdateSetting(skill);
        updateSkillCostCallback();
    }

    internal void RemoveSkill(SkillSetting row, PavuroSettingValueWrapperBase skill)
    {
        attributeSettingsManager.RemoveAvatarSetting(skill);
        attributeSettingsManager.Submit();
        Remove(row);
        updateSkillCostCallback();
    }

    /// <summary>
    /// The manager is still null if the component is disabled before Initialize.
    /// </summary>
    protected override void OnDisable() => attributeSettingsManager?.Submit();

    void AddSkill(PavuroSettingValueWrapperBase skill)
    {
        // Another builder may have changed the class since the menu with the available skills opened.
        if (skillSettingList.Exists(row => row.Skill == skill.Key) || !Allows(0, ((IAttributeSetting)skill).AttributeValue))
            return;
        attributeSettingsManager.UpdateSetting(skill);
        attributeSettingsManager.Submit();
        CreateSkillSetting(skill);
        updateSkillCostCallback();
    }

    void Remove(SkillSetting row)
    {
        skillSettingList.Remove(row);
        row.Object.Destroy();
    }

    void CreateSkillSetting(PavuroSettingValueWrapperBase skill)
    {
        // The category's number is the index, so there must be a container for each category in
        // use.
        var column = SkillsContainers[(int)SpawnRolesSkillDataManager.All.GetSkillsCategory(skill.Key)];
        var row = SkillSettingTemplate.Object.Copy(column).Get<SkillSetting>()!;
        row.InfoButton.InfoTextBubble = CantAddSkillInfoTextBubble;
        // Comes before the row joins the list, because searches there read its Skill, which needs
        // the setting.
        row.Initialize(skill);
        skillSettingList.Add(row);
    }

    void ShowPowerError() =>
        CantAddSkillInfoTextBubble.Activate(TM._("The Power of the Class will be too high. Upgrade to Tier 1 or higher to proceed."));
}

/// <summary>A skill of a class and its value.</summary>
public sealed class SkillSetting : Component
{
    PavuroSettingValueWrapperBase skillSetting = null!;

    public required SpawnRoleSkillIconController Icon { get; set; }

    public required Text NameText { get; set; }

    public required Text SkillCostText { get; set; }

    public required SpawnRoleSkillInfoButton InfoButton { get; set; }

    /// <summary>Only visible for skills with a numeric value.</summary>
    public required SceneObject ValueWidgets { get; set; }

    public required Slider Slider { get; set; }

    public required InputField InputField { get; set; }

    internal string Skill => skillSetting.Key;

    /// <summary>
    /// Read from the setting each time, so it changes as soon as a new value is stored, even one
    /// that is then refused.
    /// </summary>
    int Cost => ((IAttributeSetting)skillSetting).AttributeValue;

    /// <summary>
    /// Rows must be below the editor in the scene; elsewhere this is null and edits throw.
    /// </summary>
    SpawnRoleSkillsEditor Editor => FindAbove<SpawnRoleSkillsEditor>()!;

    /// <summary>
    /// Call this once per row: each call adds the slider and input handlers again.
    /// </summary>
    public void Initialize(PavuroSettingValueWrapperBase skillSetting)
    {
        this.skillSetting = skillSetting;
        NameText.Value = SpawnRolesSkillDataManager.All.GetNameText(skillSetting.Key);
        Icon.Show(skillSetting.Key, Cost);
        InfoButton.Initialize(skillSetting.Key, SkillValues.ValueOf(skillSetting), Cost);
        ShowCost();
        // Only whole or real numbers with a range validator get a range. For other settings it
        // stays null, the widgets are hidden and no handlers are added.
        var range = skillSetting switch
        {
            PavuroSettingNumericBase<int> { PavuroSettingNumeric.RangeValidator: var whole } => (whole.Min, whole.Max),
            PavuroSettingNumericBase<float> { PavuroSettingNumeric.RangeValidator: var real } => (real.Min, real.Max),
            _ => ((float, float)?)null,
        };
        ValueWidgets.SetActive(range is not null);
        if (range is not var (least, most))
            return;
        (Slider.Max, Slider.Min) = (most, least);
        ShowValue();
        var name = new LimitedName(NameText);
        // Added after the limits and the first value are set, so that setting up the row doesn't
        // count as an edit.
        Slider.Changed += value =>
        {
            name.Check(value, least, most, Write);
            UpdateSkillData(value);
        };
        // Typing only checks the text. The value is applied when editing ends, so half-written
        // numbers don't change the class.
        InputField.Changed += written => name.Check(Digits.Read(written), least, most, Write);
        InputField.EndedEdit += written => UpdateSkillData(Digits.Read(written));
    }

    /// <summary>Shows the value that another builder has set.</summary>
    internal void Refresh(PavuroSettingValueWrapperBase current)
    {
        if (current.PavuroSetting.Value.Equals(skillSetting.PavuroSetting.Value))
            return;
        // Replaced before drawing, because the cost and value shown are read from this field.
        skillSetting = current;
        ShowChange();
        ShowValue();
    }

    public void RemoveSkill()
    {
        // Removal can be refused, too: without a skill that costs -10, a total of 95 becomes 105.
        if (Editor.Allows(Cost, 0))
            Editor.RemoveSkill(this, skillSetting);
    }

    /// <summary>Ignores values that would make the class too strong.</summary>
    void UpdateSkillData(float value)
    {
        // The old cost must be read before Set, which changes the setting in place and Cost with
        // it.
        var (setting, oldCost) = (skillSetting.PavuroSetting, Cost);
        object old = setting.Value;
        Set(SpawnRolesSkillDataManager.All.FloorValue(skillSetting.Key, Math.Clamp(value, Slider.Min, Slider.Max)));
        // The value is compared first, so a drag that is rounded back to the old value neither
        // updates the manager nor touches the error bubble.
        if (!setting.Value.Equals(old) && Editor.Allows(oldCost, Cost))
        {
            Editor.UpdateSkill(skillSetting);
            ShowChange();
        }
        else
        {
            setting.Value = old;
        }
        // Also after a refusal, to move the slider and the text back to the stored value.
        ShowValue();
    }

    /// <summary>
    /// Reached only through the handlers of a ranged setting, so what isn't whole is real and the
    /// cast holds. For whole numbers the fraction is dropped: 3.7 becomes 3.
    /// </summary>
    void Set(float value)
    {
        if (skillSetting is PavuroSettingNumericBase<int> whole)
            whole.NumericValue = (int)value;
        else
            ((PavuroSettingNumericBase<float>)skillSetting).NumericValue = value;
    }

    void ShowValue()
    {
        // The value is a boxed int or float, which a plain cast to float wouldn't accept for both.
        float value = Convert.ToSingle(skillSetting.PavuroSetting.Value, CultureInfo.InvariantCulture);
        Slider.SetQuietly(value);
        InputField.SetQuietly(Write(value));
    }

    /// <summary>
    /// At most two decimals and always a point: 3 gives "3", 2.5 gives "2.5", 1.234 gives "1.23".
    /// </summary>
    static string Write(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    void ShowChange()
    {
        ShowCost();
        InfoButton.UpdateSkillValue(skillSetting.PavuroSetting.Value);
        InfoButton.UpdateSkillCost(Cost);
        Icon.HandleNegativeState(Cost);
    }

    void ShowCost() => SpawnRolesSkillDataManager.All.ShowCost(SkillCostText, Cost);
}
