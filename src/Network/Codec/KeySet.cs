using System.Runtime.CompilerServices;

namespace Pavuro.Network;

/// <summary>The keys that a table has contained so far.</summary>
[InlineArray(4)]
struct KeySet
{
    ulong bits;

    public readonly bool Contains(int key) => (this[key >> 6] & 1ul << key) != 0;

    /// <summary>Returns false if the key already exists.</summary>
    public bool Add(byte key)
    {
        ref ulong part = ref this[key >> 6];
        ulong before = part;
        part |= 1ul << key;
        return part != before;
    }
}
