using System.Runtime.CompilerServices;

namespace Pavuro.Network;

/// <summary>The keys that have come so far in a table.</summary>
[InlineArray(4)]
struct KeySet
{
    ulong bits;

    public readonly bool Contains(int key) => (this[key >> 6] & 1ul << key) != 0;

    /// <summary>False when the key is there already.</summary>
    public bool Add(byte key)
    {
        ref ulong part = ref this[key >> 6];
        ulong before = part;
        part |= 1ul << key;
        return part != before;
    }
}
