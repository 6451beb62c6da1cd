/*
 * Translates between a layer's bit, its number and its name, and moves object trees between
 * layers. Masks hold one bit per layer, while an object's Layer is a bit's index, so the two must
 * not be mixed up. The name overloads look up numbers first and then call the numeric ones.
 */
namespace Pavuro.Foundation;

/// <summary>Converts layers between bits, numbers and names, and changes the layers of object trees.</summary>
public static class LayerUtil
{
    /// <summary>
    /// Two enum members with the same value would give the same name twice, and ToDictionary would
    /// throw when the class is first used.
    /// </summary>
    static readonly Dictionary<string, int> numbers =
        Enum.GetValues<LayerFlags>().ToDictionary(flag => flag.ToString(), flag => BitOperations.TrailingZeroCount((int)flag));

    /// <summary>The index of the lowest bit.</summary>
    public static int GetLayerNumber(LayerFlags flag)
    {
        // For combined flags the lowest bit wins: 12 has bits 2 and 3 and gives 2.
        if (flag >= LayerFlags.Default)
            return BitOperations.TrailingZeroCount((int)flag);
        Log.Error($"layer parameter constant should be bigger that 0, instead got {(int)flag}");
        return 0;
    }

    /// <summary>
    /// Unlike the flag overload, which logs and returns 0, this throws on an unknown name.
    /// </summary>
    public static int GetLayerNumber(string layerName) =>
        numbers.TryGetValue(layerName, out int number) ? number : throw new ArgumentException($"There is no layer \"{layerName}\".");

    /// <summary>
    /// Going through the number reduces combined flags to one bit, so 12 is named as 4.
    /// </summary>
    public static string GetName(LayerFlags flag) => ((LayerFlags)(1 << GetLayerNumber(flag))).ToString();

    public static int GetMask(LayerFlags flags) => (int)flags;

    /// <summary>Whether all of the given flags are set.</summary>
    public static bool HasFlags(int mask, int flags) => (mask & flags) == flags;

    /// <summary>
    /// Flags of 0 are contained in every mask.
    /// </summary>
    public static bool HasFlags(int mask, LayerFlags flags) => HasFlags(mask, (int)flags);

    public static bool HasFlags(LayerFlags mask, int flags) => HasFlags((int)mask, flags);

    public static bool HasFlags(LayerFlags mask, LayerFlags flags) => HasFlags((int)mask, (int)flags);

    public static void SetLayerRecursively(SceneObject sceneObject, int layer) => sceneObject.SetLayerBelow(layer);

    public static void SetLayerRecursively(Transform transform, int layer) => transform.Object.SetLayerBelow(layer);

    public static void SetLayerRecursively(Transform transform, string layerName) =>
        SetLayerRecursively(transform, GetLayerNumber(layerName));

    /// <summary>Changes only objects on layers in the mask, but also looks below the others.</summary>
    public static void SetLayerRecursively(Transform transform, int maskToChange, int layer)
    {
        // Layer is a number, so it's shifted into a bit first: layer 3 tests for 8.
        if (HasFlags(maskToChange, 1 << transform.Object.Layer))
            transform.Object.Layer = layer;
        foreach (var child in transform.Object.Children)
            SetLayerRecursively(child.Transform, maskToChange, layer);
    }

    public static void SetLayerRecursively(Transform transform, string layerToChange, string newLayer) =>
        SetLayerRecursively(transform, 1 << GetLayerNumber(layerToChange), GetLayerNumber(newLayer));
}
