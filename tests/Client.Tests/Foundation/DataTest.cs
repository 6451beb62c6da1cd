/*
 * Checks small data helpers: vectors as text, readable dumps of collections, conversions between
 * layer flags, numbers and names, and scaling an object to a given size. The tests don't depend on
 * each other. Those that build scene objects leave them in the static scene, which Dispose clears.
 */
using System.Globalization;
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Foundation;

public sealed class DataTest : IDisposable
{
    public void Dispose() => Scenes.Clear();

    [Fact]
    public void SerializedVector_OtherCulture_HasTheSameFormat()
    {
        var culture = CultureInfo.CurrentCulture;
        // Danish has a decimal comma, so a format that followed the culture would write "0,5"
        // here.
        CultureInfo.CurrentCulture = new("da-DK");
        try
        {
            Assert.Equal("1 0.5 -2", new Vector3(1, 0.5f, -2).ToSerializeString());
            // Seven significant digits are kept: 12345678 becomes 1.234568E+07. Reading the text
            // back therefore doesn't restore every float exactly.
            Assert.Equal("0.3333333 1E-05 1.234568E+07", new Vector3(1 / 3f, 0.00001f, 12345678).ToSerializeString());
            Assert.Equal(new(1.5f, -2.25f, 1e-7f), "1.5 -2.25 1E-07".ToVector3FromSerializeString());
        }
        finally
        {
            CultureInfo.CurrentCulture = culture;
        }
        // Two spaces in a row aren't merged, so "1  2 3" fails as well. A wrong number of parts is
        // an ArgumentException that quotes the text, while a part that isn't a number is a
        // FormatException.
        foreach (string text in (string[])["1 2", "1  2 3", ""])
            Assert.Equal("The input string doesnt contain 3 floats: " + text,
                Assert.Throws<ArgumentException>(() => text.ToVector3FromSerializeString()).Message);
        Assert.Throws<FormatException>(() => "1 2 x".ToVector3FromSerializeString());
    }

    [Fact]
    public void CollectionText_NestedItems_IncludesThem()
    {
        object[] list = [1, new KeyValuePair<string, object?>("a", 2), new KeyValuePair<string, object?>("b", new List<int> { 3, 4 })];
        Assert.Equal("1, [k: a v: 2], [k: b v: \n  3, 4", list.BuildStringRecursive(eachEntryNewLine: false));
        Assert.Equal("Data\n[k: seat v: -1]\n[k: none v: NULL]",
            new DataDictionary { ["seat"] = -1, ["none"] = null }.BuildStringRecursive("Data"));
        // BuildString keeps the comma before each line break, unlike BuildStringRecursive above,
        // which only breaks the line.
        Assert.Equal("Ids\n1, \n2", new[] { 1, 2 }.BuildString("Ids"));
    }

    [Fact]
    public void Layer_FlagsOrNumber_AreConverted()
    {
        Assert.Equal(4, LayerUtil.GetLayerNumber(LayerFlags.Water));
        // Several flags have no single number and give 0, the same as no flag at all. A caller
        // can't tell these cases apart by the result.
        Assert.Equal(0, LayerUtil.GetLayerNumber(LayerFlags.Default | LayerFlags.Player));
        Assert.Equal(0, LayerUtil.GetLayerNumber(0));
        Assert.Equal("UXElementSecondary", LayerUtil.GetName(LayerFlags.UXElementSecondary));
        Assert.True(LayerUtil.HasFlags(LayerFlags.Player | LayerFlags.Logic, LayerFlags.Player));
        // All requested flags must be present, so one out of two isn't enough. Requesting none
        // succeeds even on an empty value.
        Assert.False(LayerUtil.HasFlags(LayerFlags.Player, LayerFlags.Player | LayerFlags.Logic));
        Assert.True(LayerUtil.HasFlags(0, 0));
    }

    [Fact]
    public void SetLayer_OnlyForOneLayer_KeepsOthers()
    {
        int preview = LayerUtil.GetLayerNumber("Preview"), player = LayerUtil.GetLayerNumber("Player"),
            hidden = LayerUtil.GetLayerNumber("Hidden");
        var leaf = new SceneObject("Leaf") { Layer = preview };
        var middle = new SceneObject("Middle") { Layer = player, Children = { leaf } };
        var root = new SceneObject("Root") { Layer = preview, Children = { middle } };

        // With a source layer, only objects on that layer change. Middle is on another one and
        // keeps it, but the walk still goes through it and reaches the leaf. Without a source
        // layer, all three change.
        LayerUtil.SetLayerRecursively(root.Transform, "Preview", "Hidden");
        Assert.Equal((hidden, player, hidden), (root.Layer, middle.Layer, leaf.Layer));
        LayerUtil.SetLayerRecursively(root.Transform, "Player");
        Assert.Equal((player, player, player), (root.Layer, middle.Layer, leaf.Layer));
    }

    [Fact]
    public void ScaleBounds_AnyObject_HasTargetSize()
    {
        var box = new SceneObject("Box") { Components = { new MeshFilter { Mesh = Shapes.Box(new(1, 4, 2)) }, new MeshRenderer() } };
        var holder = SceneObject.Create("Holder");
        box.Copy(holder);
        // The holder has no mesh of its own, so the size comes from the copied child. Its longest
        // side is 4, and 2 / 4 gives a scale of 0.5 on all axes, which keeps the proportions.
        holder.ScaleBounds(2);
        Assert.Equal(new(0.5f), holder.Transform.LocalScale);
    }
}
