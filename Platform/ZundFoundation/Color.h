/*
 * Holds a color as four 8-bit channels, with named colors that can be used at compile time.
 */
#pragma once

#include <cstdint>

namespace zund
{
    class Color
    {
    public:
        constexpr Color() = default; // opaque black
        constexpr Color(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha) : m_Red(red), m_Green(green), m_Blue(blue), m_Alpha(alpha) {}
        // Only declared here, because Color is incomplete inside its own definition. The inline
        // definitions below the class let many sources include them.
        static const Color Black, Gray, Red, Orange, Green, Blue, PaleGodenrod;

        constexpr uint8_t GetRed() const { return m_Red; }
        constexpr uint8_t GetGreen() const { return m_Green; }
        constexpr uint8_t GetBlue() const { return m_Blue; }
        constexpr uint8_t GetAlpha() const { return m_Alpha; }
        // Alpha counts too: Red differs from the same red at alpha 128.
        constexpr bool operator==(const Color&) const = default;

    private:
        uint8_t m_Red = 0;
        uint8_t m_Green = 0;
        uint8_t m_Blue = 0;
        uint8_t m_Alpha = 255;
    };

    inline constexpr Color Color::Black{0, 0, 0, 255};
    inline constexpr Color Color::Gray{128, 128, 128, 255};
    inline constexpr Color Color::Red{255, 0, 0, 255};
    inline constexpr Color Color::Orange{255, 165, 0, 255};
    inline constexpr Color Color::Green{0, 255, 0, 255};
    inline constexpr Color Color::Blue{0, 0, 255, 255};
    inline constexpr Color Color::PaleGodenrod{238, 232, 170, 255};
}
