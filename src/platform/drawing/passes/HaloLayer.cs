/*
 * Makes bright places in a finished picture shine over their surroundings, on the processor. Take
 * reads the scene, keeps what is bright at a quarter of the picture's size, halves that three
 * times, then adds each smaller step softly to the next larger one, so that the first step ends up
 * holding all the light. Lay then enlarges that step for one row and brightens the row with it.
 * Take must have ended before Lay begins, for Spread works in the two line buffers that Lay uses;
 * after that two threads may lay at once, one buffer each.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What <see cref="GlowPass"/> does for finished colours, for machines without a card: there it took a twentieth of the picture's time,
/// though most pixels lie far from anything that shines.
/// </summary>
sealed unsafe class HaloLayer(Gpu gpu) : IDisposable
{
    // A pixel of the first step is so many of the whole picture wide.
    const int Times = 4, Steps = 4, AtOnce = 4;

    // From this brightness on something shines, and all of it a little later.
    const float Threshold = 0.88f, Rise = 9;

    // One more red, green, blue and nothing for each pixel, 16 times as fine as colours are. One more lies at each end of a row.
    readonly ulong*[] steps = new ulong*[Steps];
    readonly (int Width, int Height)[] sizes = new (int, int)[Steps];
    /// <summary>
    /// By the brightest channel of a pixel, how much of its colour shines; 4096 is all of it. 224
    /// gives 0, 240 gives 1241 and 255 gives 4096, which turns 255 into 4080, 16 times as fine.
    /// </summary>
    readonly ushort[] shares = new ushort[256];
    uint* read;
    /// <summary>
    /// Both point one past the start of their memory, so that index -1 is valid. Spread keeps
    /// softened rows in them, Lay its mixed row.
    /// </summary>
    ulong* line, other;
    (int, int) fits;
    bool shines;

    /// <summary>Looks for what shines.</summary>
    public void Take(Film film)
    {
        (Target scene, Target whole) = (film.Scene, film.Whole);
        if (fits != (whole.Width, whole.Height)) Resize(whole.Width, whole.Height);
        // Find only ever sets it, so it has to be cleared for each picture.
        shines = false;
        // Film may hold only some of the columns and rows.
        int across = Times * scene.Width / whole.Width, up = Times * scene.Height / whole.Height;
        (int width, int height) = sizes[0];
        scene.Begin();
        const int Rows = 8;
        // The room in read is for eight rows of the first step, up to 32 of the scene, so no more
        // may be asked for at once.
        for (int first = 0; first < height; first += Rows)
        {
            int rows = Math.Min(Rows, height - first);
            gpu.Gl.ReadPixels(0, first * up, (uint)scene.Width, (uint)(rows * up), Target.Order, PixelType.UnsignedByte, read);
            for (int y = 0; y < rows; y++) Find(read + y * up * scene.Width, scene.Width, across, up, Row(0, first + y), width);
        }
        // The smaller steps now keep light of an earlier picture, which does no harm as Lay stops
        // at the same flag.
        if (!shines) return;
        for (int i = 1; i < Steps; i++) Shrink(i);
        // From the smallest up, so that its light is already in the next step when that one is
        // spread in turn.
        for (int i = Steps - 1; i > 0; i--) Spread(i);
    }

    /// <summary>Lays its light over one row, counted from below.</summary>
    /// <param name="isHere">Another thread may do the same at once.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Lay(uint* row, int count, int y, bool isHere)
    {
        if (!shines) return;
        (int width, int height) = sizes[0];
        ulong* line = isHere ? this.line : other;
        // Rows of the first step have their middle at 2, 6, 10 and so on, and share counts eighths
        // of the upper one. Row 5 gives below 0 and share 7; row 0 gives -1, which is clamped, so
        // that both are row 0.
        int below = y - Times / 2 >> 2, share = 2 * (y - Times / 2 & 3) + 1;
        if (!Mix(Row(0, Math.Clamp(below, 0, height - 1)), Row(0, Math.Clamp(below + 1, 0, height - 1)), share, width, line)) return;
        // In 16 bits, after both have been added up to 8 times as much.
        const short Share = (short)(GlowPass.ShareOfFinished * 32768 / (8 * 16));
        // Weights of the left and right neighbour for four pixels, in eighths. The sum is at most
        // 8 * 4080 = 32640, which just fits a signed short.
        Vector256<short> first = Vector256.Create(7, 7, 7, 7, 5, 5, 5, 5, 3, 3, 3, 3, 1, 1, 1, 1), second = Vector256.Create((short)8) - first;
        uint* last = stackalloc uint[Times];
        for (int i = -1, x = -Times / 2; i < width && x < count; i++, x += Times)
        {
            if ((line[i] | line[i + 1]) == 0) continue;
            Vector256<short> light = Avx2.MultiplyHighRoundScale(Vector256.Create(line[i]).AsInt16() * first + Vector256.Create(line[i + 1]).AsInt16() * second, Vector256.Create(Share));
            if (x >= 0 && x + Times <= count)
            {
                Brighter(Vector128.Load(row + x), light).Store(row + x);
                continue;
            }
            // At either end of the row a whole vector would reach outside it, so four pixels are
            // gathered here and only those that exist are written back.
            for (int k = 0; k < Times; k++) last[k] = row[Math.Clamp(x + k, 0, count - 1)];
            Brighter(Vector128.Load(last), light).Store(last);
            for (int k = Math.Max(-x, 0); k < Times && x + k < count; k++) row[x + k] = last[k];
        }
    }

    public void Dispose()
    {
        for (int i = 0; i < Steps; i++) NativeMemory.Free(steps[i]);
        NativeMemory.Free(read);
        // Before the first Resize there is nothing to free, and null less one would no longer be
        // null.
        if (line == null) return;
        NativeMemory.Free(line - 1);
        NativeMemory.Free(other - 1);
    }

    /// <summary>
    /// Skips the extra pixel at the left, so that -1 and the width are valid indices in each row.
    /// </summary>
    ulong* Row(int step, int y) => steps[step] + y * (sizes[step].Width + 2) + 1;

    void Resize(int width, int height)
    {
        Dispose();
        fits = (width, height);
        for (int i = 0; i < Steps; i++)
        {
            sizes[i] = (Math.Max(width / Times >> i, 1), Math.Max(height / Times >> i, 1));
            // Mix goes on in fours and may reach three pixels past the last row's end, hence
            // AtOnce more.
            steps[i] = (ulong*)NativeMemory.AllocZeroed((nuint)((sizes[i].Width + 2) * sizes[i].Height + AtOnce), sizeof(ulong));
        }
        read = (uint*)NativeMemory.AllocZeroed((nuint)(width * 8 * Times + 8), sizeof(uint));
        line = (ulong*)NativeMemory.AllocZeroed((nuint)(sizes[0].Width + 2 + AtOnce), sizeof(ulong)) + 1;
        other = (ulong*)NativeMemory.AllocZeroed((nuint)(sizes[0].Width + 2 + AtOnce), sizeof(ulong)) + 1;
        for (int i = 0; i < shares.Length; i++)
        {
            float over = Math.Clamp((i / 255f - Threshold) * Rise, 0, 1);
            shares[i] = (ushort)(over * over * 16 * 256);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Find(uint* from, int row, int across, int up, ulong* to, int width)
    {
        Vector256<byte> dark = Vector256.Create((byte)(Threshold * 255));
        Vector256<uint> colors = Vector256.Create(0x00FFFFFFu);
        int each = 8 / across;
        for (int x = 0; x < width; x += each)
        {
            uint* here = from + x * across;
            Vector256<byte> mean = Avx2.Average(Vector256.Load(here).AsByte(), Vector256.Load(here + row).AsByte());
            if (up > 2) mean = Avx2.Average(mean, Avx2.Average(Vector256.Load(here + 2 * row).AsByte(), Vector256.Load(here + 3 * row).AsByte()));
            mean &= colors.AsByte();
            int count = Math.Min(each, width - x);
            // Eight pixels without a channel above 224 have no share at all. Most of the work is
            // saved here.
            if (Vector256.Max(mean, dark) == dark)
            {
                for (int i = 0; i < count; i++) to[x + i] = 0;
                continue;
            }
            // Averages each pixel with its neighbour, and below with the other pair, so that
            // element i * across holds the mean of its whole block.
            mean = Avx2.Average(mean, Avx2.Shuffle(mean.AsInt32(), 0b10_11_00_01).AsByte());
            if (across > 2) mean = Avx2.Average(mean, Avx2.Shuffle(mean.AsInt32(), 0b01_00_11_10).AsByte());
            for (int i = 0; i < count; i++)
            {
                uint color = mean.AsUInt32().GetElement(i * across);
                uint share = shares[Math.Max(color & 255, Math.Max(color >> 8 & 255, color >> 16))];
                to[x + i] = share == 0 ? 0 : (ulong)((color & 255) * share >> 8) | (ulong)((color >> 8 & 255) * share >> 8) << 16 | (ulong)((color >> 16) * share >> 8) << 32;
                shines |= share != 0;
            }
        }
        (to[-1], to[width]) = (to[0], to[width - 1]);
    }

    /// <summary>
    /// Each pixel becomes the mean of four in the step before. Four times 4080 is 16320, so the sum
    /// fits 16 bits.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Shrink(int step)
    {
        (int width, int height) = sizes[step];
        for (int y = 0; y < height; y++)
        {
            ulong* to = Row(step, y), one = Row(step - 1, 2 * y), two = Row(step - 1, Math.Min(2 * y + 1, sizes[step - 1].Height - 1));
            for (int x = 0; x < width; x++)
            {
                Vector128<ushort> sum = Vector128.Load(one + 2 * x).AsUInt16() + Vector128.Load(two + 2 * x).AsUInt16();
                to[x] = (sum + Vector128.Shuffle(sum.AsUInt64(), Vector128.Create(1ul, 0)).AsUInt16() >>> 2).AsUInt64().ToScalar();
            }
            (to[-1], to[width]) = (to[0], to[width - 1]);
        }
    }

    /// <summary>Softly adds a step to the next larger one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Spread(int step)
    {
        (int width, int height) = sizes[step];
        (int largeWidth, int largeHeight) = sizes[step - 1];
        ulong* last = other, next = line;
        Soften(step, 0, last);
        Soften(step, 0, next);
        for (int y = 0, ready = 0; y < largeHeight; y++)
        {
            int above = Math.Min(y + 1 >> 1, height - 1);
            // Moves on by one small row, reusing the buffer of the older. From here next is row
            // above and last the one before it.
            if (above > ready)
            {
                ulong* free = last;
                last = next;
                next = free;
                Soften(step, ready = above, next);
            }
            // The nearer small row counts three times. Large row 1 lies nearer to small row 0,
            // which is last; large row 2 nearer to row 1, which is next.
            ulong* to = Row(step - 1, y), near = (y & 1) == 0 ? next : last, far = (y & 1) == 0 ? last : next;
            // Past the middle of the topmost small row there is none further up, so that row
            // stands for both.
            if (y + 1 >> 1 >= height) near = far = next;
            for (int x = 0; x < largeWidth; x++)
            {
                int i = Math.Min(x >> 1, width - 1), aside = (x & 1) == 0 ? i - 1 : i + 1;
                if ((near[i] | far[i] | near[aside] | far[aside]) == 0) continue;
                Vector128<ushort> middle = One(near[i]) * 3 + One(far[i]), side = One(near[aside]) * 3 + One(far[aside]);
                // The weights are 9, 3, 3 and 1 sixteenths. Before the shift the sum is at most 16
                // * 4080 = 65280, just within 16 bits, and the clamp keeps that true for the next
                // step.
                to[x] = Vector128.Min(One(to[x]) + (middle + (middle << 1) + side >>> 4), Vector128.Create((ushort)(255 * 16))).AsUInt64().ToScalar();
            }
            (to[-1], to[largeWidth]) = (to[0], to[largeWidth - 1]);
        }
    }

    /// <summary>Each pixel of a row with its four neighbours. Brightness stays below a sixteenth of what fits, so that mixing has room.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Soften(int step, int y, ulong* to)
    {
        (int width, int height) = sizes[step];
        ulong* row = Row(step, y), below = Row(step, Math.Max(y - 1, 0)), above = Row(step, Math.Min(y + 1, height - 1));
        // The high half of a product with this is a sixth: the pixel counts twice and four
        // neighbours once. 6 * 4080 gives 4079.
        const ushort Sixth = 65536 / 6;
        for (int x = 0; x < width; x++)
            to[x] = Sse2.MultiplyHigh((One(row[x]) << 1) + One(row[x - 1]) + One(row[x + 1]) + One(below[x]) + One(above[x]), Vector128.Create(Sixth)).AsUInt64().ToScalar();
        (to[-1], to[width]) = (to[0], to[width - 1]);
    }

    /// <summary>False when nothing shines there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static bool Mix(ulong* below, ulong* above, int share, int width, ulong* line)
    {
        Vector256<ushort> second = Vector256.Create((ushort)share), first = Vector256.Create((ushort)(8 - share)), any = default;
        // Includes the extra pixel at both ends, as Lay reads them too. Lanes beyond may belong to
        // the next row, so true can also come from there.
        for (int i = -1; i <= width; i += AtOnce)
        {
            Vector256<ushort> sum = Vector256.Load(below + i).AsUInt16() * first + Vector256.Load(above + i).AsUInt16() * second >>> 3;
            any |= sum;
            sum.AsUInt64().Store(line + i);
        }
        return any != Vector256<ushort>.Zero;
    }

    /// <summary>
    /// The upper half is undefined, so callers may use only the lower four channels of a result.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<ushort> One(ulong pixel) => Vector128.CreateScalarUnsafe(pixel).AsUInt16();

    /// <summary>What is white already cannot get brighter.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<uint> Brighter(Vector128<uint> pixels, Vector256<short> light)
    {
        Vector256<ushort> colors = Avx2.ConvertToVector256Int16(pixels.AsByte()).AsUInt16();
        // Light fills a part of what is missing to 255: colour 100 with light 80 gains 80 * 155 /
        // 256, about 48. The fourth channel has no light and stays.
        colors += light.AsUInt16() * (Vector256.Create((ushort)255) - colors) + Vector256.Create((ushort)127) >>> 8;
        return Sse2.PackUnsignedSaturate(colors.GetLower().AsInt16(), colors.GetUpper().AsInt16()).AsUInt32();
    }
}
