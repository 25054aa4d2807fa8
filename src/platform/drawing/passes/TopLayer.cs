using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>What lies over the world, kept beside the processor where there is no card: mixed in while the finished picture passes by, it costs next to nothing.</summary>
sealed unsafe class TopLayer(int width, int height) : IDisposable
{
    const int AtOnce = 8, Block = 64;

    readonly uint* pixels = (uint*)NativeMemory.AllocZeroed((nuint)(width * height + AtOnce), sizeof(uint));

    // Of each block whether it has anything in it: the middle of the picture is mostly free.
    readonly bool[] isUsed = new bool[width * height / Block + 1];

    public bool Fits(Target target) => (target.Width, target.Height) == (width, height);

    /// <summary>Takes a part of the target that is drawn into; in both, the upper row comes first.</summary>
    public void Take(GL gl, TargetPart part)
    {
        gl.PixelStore(PixelStoreParameter.PackRowLength, width);
        gl.ReadPixels(part.Left, part.Bottom, (uint)part.Width, (uint)part.Height, Target.Order, PixelType.UnsignedByte, pixels + part.Bottom * width + part.Left);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
        for (int block = part.Bottom * width / Block; block <= (part.Bottom + part.Height) * width / Block; block++)
            isUsed[block] = new ReadOnlySpan<uint>(pixels + block * Block, Math.Min(Block, width * height - block * Block)).ContainsAnyExcept(0u);
    }

    /// <summary>Lays its rows, counted from above, over others.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Mix(uint* picture, int firstRow, int rows)
    {
        int start = firstRow * width, count = rows * width, i = 0;
        uint* over = pixels + start;
        while (i <= count - AtOnce)
        {
            int block = (start + i) / Block, end = Math.Min((block + 1) * Block - start, count);
            if (!isUsed[block]) i = end;
            for (; i < end && i <= count - AtOnce; i += AtOnce)
            {
                Vector256<uint> mine = Vector256.Load(over + i);
                if (mine != Vector256<uint>.Zero) Mixed(mine, Vector256.Load(picture + i)).Store(picture + i);
            }
        }
        if (i >= count) return;
        uint* last = stackalloc uint[AtOnce];
        for (int k = i; k < count; k++) last[k - i] = picture[k];
        Mixed(Vector256.Load(over + i), Vector256.Load(last)).Store(last);
        for (int k = i; k < count; k++) picture[k] = last[k - i];
    }

    public void Dispose() => NativeMemory.Free(pixels);

    /// <summary>The colours of the upper one have been multiplied by its opacity before.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Mixed(Vector256<uint> over, Vector256<uint> under)
    {
        Vector256<uint> half = Vector256.Create(0x00FF00FFu), opacity = over >>> 24;
        Vector256<uint> rest = Vector256.Create(256u) - opacity - (opacity >>> 7);
        Vector256<ushort> share = (rest | rest << 16).AsUInt16();
        Vector256<uint> even = ((under & half).AsUInt16() * share >>> 8).AsUInt32(), odd = ((under >>> 8 & half).AsUInt16() * share >>> 8).AsUInt32();
        // Rounding may reach one too far.
        return Avx2.AddSaturate((even | odd << 8).AsByte(), over.AsByte()).AsUInt32();
    }
}
